import { Client1 } from "@/client/client1";
import { receivedPostsFlagged } from "@/store/posts/actions";
import { getPost, getRecentPostsChunkInChannel } from "@/store/posts/selectors";
import type { AppStore } from "@/store/types";
import { connectToService } from "@/testing/connectToService";

import { loadPostSummaryList } from "./channels";
import { getPostsAfter, getPostsBefore, getPostsNearby, loadFlaggedPosts } from "./postPages";
import { getPostReaderInfo } from "./postReading";
import { searchPostsInChannel } from "./search";
import { fixedId } from "../../../service/core/data";

const channel = fixedId("shilikejichat");

let service: Awaited<ReturnType<typeof connectToService>>;
beforeAll(async () => {
  service = await connectToService();
});
afterAll(() => service.close());

beforeEach(() => service.dev("POST /reset", { seed: "small" }));

/** Writes posts and returns their ids, newest first. */
async function writePosts(count: number) {
  const post = { channel_id: channel, user_id: fixedId("lisi"), type: "custom_generic", message: "你好" };
  const ids: number[] = [];
  while (ids.length < count) ids.unshift((await service.dev<{ id: number }>("POST /posts", post)).id);
  return ids;
}

const getRecent = ({ getState }: AppStore) => getRecentPostsChunkInChannel(getState(), channel)?.order;

test("a channel opened at an old post has no recent posts until they are loaded", async () => {
  const store = await service.signIn("13800000001");
  const ids = await writePosts(100);
  await store.dispatch(getPostsNearby(channel, ids[50]!, 10, 10));
  expect(getRecent(store)).toBeUndefined();
  await store.dispatch(getPostsBefore(channel, 0, 30));
  expect(getRecent(store)).toEqual(ids.slice(0, 30));
  await store.dispatch(getPostsAfter(channel, ids[40]!, 30));
  expect(getRecent(store)).toEqual(ids.slice(0, 61));
});

test("the history continues after a page from which the service has left posts out", async () => {
  const store = await service.signIn("13800000001");
  await writePosts(40);
  await store.dispatch(loadPostSummaryList([channel]));
  const page = await Client1.getPostsBefore(channel, 0, 30);
  await service.dev("POST /rules", { path: "/channels/*/posts/0/**", body: page.slice(1) });
  await store.dispatch(getPostsBefore(channel, 0, 30));
  const isComplete = () => getRecentPostsChunkInChannel(store.getState(), channel)?.oldest;
  expect(isComplete()).toBe(false);
  await store.dispatch(getPostsBefore(channel, getRecent(store)!.at(-1)!, 30));
  expect(isComplete()).toBe(true);
});

test("a late response does not replace newer posts", async () => {
  const store = await service.signIn("13800000001");
  await writePosts(10);
  const path = "/channels/*/posts/0/**";
  await service.dev("POST /rules", { path, hold: "late" });
  const late = store.dispatch(getPostsBefore(channel, 0, 10));
  await service.waitForRequests(path);
  const ids = await writePosts(20);
  await store.dispatch(getPostsBefore(channel, 0, 10));
  await service.dev("POST /rules/late/release");
  await late;
  expect(getRecent(store)).toEqual(ids.slice(0, 10));
});

test("a post flagged on another device is loaded with the flagged posts", async () => {
  const store = await service.signIn("13800000001");
  const [id = 0] = await writePosts(1);
  await store.dispatch(loadFlaggedPosts(channel));
  await Client1.flaggedPost(id);
  store.dispatch(receivedPostsFlagged(channel, [id], true));
  await store.dispatch(loadFlaggedPosts(channel));
  expect(getPost(store.getState(), id)).toMatchObject({ flagged: true });
});

test.each([[null], [{ before: null }], [{}]])("a response of %j gives no posts or readers", async (body) => {
  const store = await service.signIn("13800000001");
  await service.dev("POST /rules", { path: "/channels/*/posts/5/**", body });
  await service.dev("POST /rules", { path: "/posts/5/reader_info", body });
  expect((await store.dispatch(getPostsNearby(channel, 5, 10, 10))).data).toEqual({ before: [], after: [] });
  const readers = { read_member_ids: [], unread_member_ids: [] };
  expect((await store.dispatch(getPostReaderInfo(5))).data).toEqual(readers);
});

test("a found post has props even when the service leaves them out", async () => {
  const store = await service.signIn("13800000001");
  const post = { id: 7, channel_id: channel, user_id: fixedId("lisi"), message: "你好" };
  await service.dev("POST /rules", { path: "/channels/*/search/posts", body: [post] });
  const { data } = await store.dispatch(searchPostsInChannel(channel, { term: "你", id: 0, count: 20 }));
  expect(data).toMatchObject([{ ...post, props: {} }]);
});
