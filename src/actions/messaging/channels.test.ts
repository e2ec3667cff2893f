import type { Channel } from "@/records/messaging";
import {
  getChannel,
  getPostSummary,
  getPostSummaryById,
  getUnreadPostChannelIds,
} from "@/store/channels/selectors";
import { connectToService } from "@/testing/connectToService";

import { loadChannel, loadPostSummaryList, loadUnreadPostChannelList } from "./channels";
import { getPostsBefore } from "./postPages";
import { readPosts } from "./postReading";
import { fixedId } from "../../../service/core/data";

let service: Awaited<ReturnType<typeof connectToService>>;
beforeAll(async () => {
  service = await connectToService();
  await service.dev("POST /reset", { seed: "demo" });
});
afterAll(() => service.close());

test("the unread channel list skips none when channels are read between its pages", async () => {
  const { dispatch, getState } = await service.signIn("13800000001");
  const { data: all = [] } = await dispatch(loadUnreadPostChannelList(100));
  expect(all.length).toBeGreaterThan(5);

  const store = await service.signIn("13800000001");
  let page: Channel[];
  do {
    page = (await store.dispatch(loadUnreadPostChannelList(3))).data!;
    await store.dispatch(loadPostSummaryList(page.map(({ id }) => id)));
    const { id } = page[0]!;
    const posts = (await store.dispatch(getPostsBefore(id, 0, 200))).data!;
    const postIds = posts.map((post) => post.id);
    await store.dispatch(readPosts(id, postIds));
    expect(getPostSummaryById(store.getState(), id)?.unread_count).toBe(0);
  } while (page.length === 3);
  expect(getUnreadPostChannelIds(store.getState())).toEqual(getUnreadPostChannelIds(getState()));
});

test("post summaries load in batches, and none is stored when a batch fails", async () => {
  const { dispatch, getState } = await service.signIn("13800000001");
  const ids = [fixedId("shilikejichat"), ...Array.from({ length: 249 }, (_, i) => fixedId(`unknown${i}`))];
  const path = "/enterprises/*/channels/posts/summaries";
  await service.dev("POST /rules", { path, delay_ms: 1 });
  await service.dev("POST /rules", { path, status: 500 });
  expect((await dispatch(loadPostSummaryList(ids))).error).toBeDefined();
  expect(getPostSummary(getState())).toEqual({});

  await service.dev("DELETE /requests");
  await dispatch(loadPostSummaryList(ids));
  expect(Object.keys(getPostSummary(getState()))).toEqual([ids[0]]);
  const requests = await service.waitForRequests(path);
  expect(requests.map(({ body }) => (body as string[]).length)).toEqual([100, 100, 50]);
});

test("a channel keeps its last post id when a reload leaves it out", async () => {
  const { dispatch, getState } = await service.signIn("13800000001");
  const id = fixedId("shilikejichat");
  const { data: channel } = await dispatch(loadChannel(id));
  await dispatch(loadPostSummaryList([id]));
  const body = { ...channel, last_post_id: undefined };
  await service.dev("POST /rules", { path: "/enterprises/*/real/channels/*", body });
  await dispatch(loadChannel(id));
  expect(getChannel(getState(), id)).toEqual(channel);
});
