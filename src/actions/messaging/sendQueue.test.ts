import { AppState, type AppStateStatus } from "react-native";

import { Client1 } from "@/client/client1";
import { hasExhaustedRetries } from "@/domain/posts";
import { copyFile, statFile } from "@/platform/files";
import { isConnected } from "@/platform/network";
import { receivedPostRead } from "@/store/posts/actions";
import { getGroupPendingIds, getPost, getRecentPostsChunkInChannel } from "@/store/posts/selectors";
import type { AppStore } from "@/store/types";
import { connectToService } from "@/testing/connectToService";

import { checkoutEnterprise } from "../organisation/enterprises";
import { buildFileUploadData } from "./files/uploadData";
import { createPendingPosts } from "./pendingPosts";
import { getPostsBefore } from "./postPages";
import {
  deleteOrphanedCopies,
  deletePendingPosts,
  getSentCopy,
  retryGroupPosts,
  sendGroupPosts,
} from "./sendQueue";
import { fixedId } from "../../../service/core/data";
import { enterprises } from "../../../service/demo/people";
import { purgeOfflineStore } from "../session/general";
import { logout } from "../session/signIn";

jest.mock("@/platform/network", () => ({
  waitUntilConnected: async () => {},
  isConnected: jest.fn(async () => true),
}));
jest.mock("@/platform/files", () => ({
  ...jest.requireActual("@/platform/files.web"),
  PICKER_CACHE_PATHS: ["memory:/ImagePicker"],
}));
jest.mock("@/platform/upload", () => jest.requireActual("@/testing/uploadFile"));

const channel = fixedId("shilikejichat");
const [wangwu, lisi] = ["13800000001", "13800000002"] as const;

let service: Awaited<ReturnType<typeof connectToService>>;
let store: AppStore;

beforeAll(async () => {
  service = await connectToService();
});
afterAll(() => service.close());

beforeEach(async () => {
  await service.dev("POST /reset", { seed: "small" });
  store = await service.signIn(wangwu);
  await store.dispatch(getPostsBefore(channel, 0, 30));
});

const makeFile = (name: string) =>
  buildFileUploadData({ uri: "data:text/plain,content", name, type: "text/plain", size: 7 });

const write = (message: string, ...names: string[]) =>
  store.dispatch(createPendingPosts(channel, { message, files: names.map(makeFile) })).pendingPosts;

/** Returns the posts that the channel shows, oldest first. */
const read = ({ getState }: AppStore) =>
  getRecentPostsChunkInChannel(getState(), channel)!
    .order.map((id) => getPost(getState(), id)!)
    .map(({ id, message, status }) => ({ id, message, status }))
    .reverse();

/** Returns the newest messages, after checking that a newly started app shows the same ones. */
async function readNewest(count: number) {
  const fresh = await service.signIn(wangwu);
  await fresh.dispatch(getPostsBefore(channel, 0, 30));
  expect(read(store)).toEqual(read(fresh));
  return read(fresh)
    .slice(-count)
    .map(({ message }) => message);
}

test("a file that is refused for good does not hold up the other posts", async () => {
  await service.dev("POST /rules", { method: "POST", path: "/channels/*/posts", status: 500 });
  const tooLong = `${"x".repeat(200)}.txt`;
  const [text, refused, , last] = write("报告", tooLong, "1.txt", "2.txt");
  await store.dispatch(sendGroupPosts());
  expect(getPost(store.getState(), text!.id)).toMatchObject({ status: "SendFail" });
  expect(getPost(store.getState(), last!.id)).toMatchObject({ status: "SendFail", retry: 0 });
  expect(getPost(store.getState(), refused!.id)).toMatchObject({
    retry: 3,
    file: { status: "SendFail", reason: "文件名长度超出限制" },
  });

  store.dispatch(retryGroupPosts());
  await store.dispatch(sendGroupPosts());
  expect(await service.waitForRequests("/files")).toHaveLength(3);
  expect(getGroupPendingIds(store.getState())).toMatchObject([{ pending_ids: [refused!.id] }]);

  store.dispatch(deletePendingPosts(refused!.id));
  expect(getGroupPendingIds(store.getState())).toEqual([]);
  expect(await readNewest(4)).toEqual([expect.anything(), "报告", "1.txt", "2.txt"]);
});

test("a post is given up after the service has refused it three times", async () => {
  await service.dev("POST /rules", { method: "POST", path: "/channels/*/posts", times: 3, status: 400 });
  const [text] = write("不许说");
  const isGivenUp = () => hasExhaustedRetries(getPost(store.getState(), text!.id)!);
  for (let attempt = 1; attempt <= 3; attempt++) {
    expect(isGivenUp()).toBe(false);
    store.dispatch(retryGroupPosts());
    await store.dispatch(sendGroupPosts());
  }
  expect(isGivenUp()).toBe(true);
});

test("a file is given up after three failed uploads, not counting those without a connection", async () => {
  await service.dev("POST /rules", { method: "POST", path: "/files", times: 6, drop: true });
  const [post] = write("", "1.txt");
  const isGivenUp = () => hasExhaustedRetries(getPost(store.getState(), post!.id)!);
  for (let attempt = 1; attempt <= 6; attempt++) {
    expect(isGivenUp()).toBe(false);
    jest.mocked(isConnected).mockResolvedValueOnce(attempt > 3);
    store.dispatch(retryGroupPosts());
    await store.dispatch(sendGroupPosts());
  }
  expect(isGivenUp()).toBe(true);
});

test("a refused file shows the reason even when the response has status 200", async () => {
  await service.dev("POST /rules", { path: "/files", status: 200, body: { id: "invalid_file_size" } });
  const [post] = write("", "1.txt");
  await store.dispatch(sendGroupPosts());
  expect(getPost(store.getState(), post!.id)).toMatchObject({
    status: "SendFail",
    retry: 3,
    file: { reason: "文件大小超出限制" },
  });
});

test("a file is uploaded once and keeps its local copy when the service omits the file's status", async () => {
  const file = { id: 1, name: "1.txt" };
  await service.dev("POST /rules", { method: "POST", path: "/files", times: 5, body: { file } });
  write("", "1.txt");
  await store.dispatch(sendGroupPosts());
  expect(await service.waitForRequests("/files")).toHaveLength(1);
  expect(getSentCopy(file.id)).toBe("data:text/plain,content");
});

test("an upload that breaks off in the background starts again in the foreground", async () => {
  const listeners = new Set<(state: AppStateStatus) => void>();
  const enter = (state: AppStateStatus) => {
    Object.assign(AppState, { currentState: state });
    [...listeners].forEach((listener) => listener(state));
  };
  jest.mocked(AppState.addEventListener).mockImplementation((_, listener) => {
    listeners.add(listener);
    return { remove: () => listeners.delete(listener) };
  });
  await service.dev("POST /rules", { method: "POST", path: "/files", delay_ms: 300, drop: true });
  const [post] = write("", "1.txt");
  const sending = store.dispatch(sendGroupPosts());
  enter("background");
  await new Promise((resolve) => setTimeout(resolve, 600));
  expect(getPost(store.getState(), post!.id)).toMatchObject({ status: "Init" });
  enter("active");
  await sending;
  expect(getGroupPendingIds(store.getState())).toEqual([]);
});

test.each([false, true])(
  "a post whose response is lost appears once (list reloaded before the retry: %s)",
  async (reload) => {
    await service.dev("POST /rules", { method: "POST", path: "/channels/*/posts", hold: "lost" });
    Client1.setRequestTimeout(200);
    write("在吗");
    await store.dispatch(sendGroupPosts());
    Client1.setRequestTimeout(30_000);
    expect(read(store).at(-1)).toMatchObject({ message: "在吗", status: "SendFail" });

    if (reload) await store.dispatch(getPostsBefore(channel, 0, 30));
    store.dispatch(retryGroupPosts());
    await store.dispatch(sendGroupPosts());
    expect(getGroupPendingIds(store.getState())).toEqual([]);
    expect(await readNewest(2)).toEqual([expect.not.stringMatching("在吗"), "在吗"]);
  },
);

test("a late response does not reset a post's unread count", async () => {
  await service.dev("POST /rules", { method: "POST", path: "/channels/*/posts", hold: "late" });
  write("看一下");
  const sending = store.dispatch(sendGroupPosts());
  await service.waitForRequests("/channels/*/posts");
  await store.dispatch(getPostsBefore(channel, 0, 30));
  const { id } = read(store).at(-1)!;
  const countUnread = () => getPost(store.getState(), id)!.unread_count!;
  const before = countUnread();
  store.dispatch(receivedPostRead(channel, id));
  await service.dev("POST /rules/late/release");
  await sending;
  expect(countUnread()).toBe(before - 1);
});

test("a post deleted during an upload is not sent, and one written meanwhile is", async () => {
  await service.dev("POST /rules", { path: "/files", hold: "slow" });
  const [text] = write("错字", "1.txt");
  const sending = store.dispatch(sendGroupPosts());
  await service.waitForRequests("/files");
  store.dispatch(deletePendingPosts(text!.id));
  write("下一条");
  void store.dispatch(sendGroupPosts());
  await service.dev("POST /rules/slow/release");
  await sending;
  expect(await readNewest(3)).toEqual([expect.not.stringMatching("错字"), "1.txt", "下一条"]);
});

test("a text overtakes slow uploads, of which only three run at a time", async () => {
  jest.useFakeTimers({ advanceTimers: true });
  await service.dev("POST /rules", { path: "/files", hold: "slow", times: 3 });
  const names = ["1.txt", "2.txt", "3.txt", "4.txt"];
  write("", ...names);
  const sending = store.dispatch(sendGroupPosts());
  await service.waitForRequests("/files");
  write("在路上");
  void store.dispatch(sendGroupPosts());
  jest.advanceTimersByTime(10_000);
  await service.waitForRequests("/channels/*/posts");
  expect(await service.waitForRequests("/files")).toHaveLength(3);
  await service.dev("POST /rules/slow/release");
  await sending;
  jest.useRealTimers();
  await store.dispatch(getPostsBefore(channel, 0, 30));
  expect(await readNewest(5)).toEqual(["在路上", ...names]);
});

test("unsent posts survive an enterprise switch and a purge of the store", async () => {
  await service.dev("POST /reset", { seed: "demo" });
  store = await service.signIn(wangwu);
  await store.dispatch(getPostsBefore(channel, 0, 30));
  await service.dev("POST /rules", { path: "/files", hold: "slow" });
  write("报告", "1.txt");
  const sending = store.dispatch(sendGroupPosts());
  await service.waitForRequests("/files");
  write("再见");
  await store.dispatch(checkoutEnterprise(enterprises.b));

  await service.dev("POST /rules", { method: "POST", path: "/channels/*/posts", delay_ms: 1 });
  await service.dev("POST /rules", { method: "POST", path: "/channels/*/posts", status: 500 });
  void store.dispatch(sendGroupPosts());
  await service.dev("POST /rules/slow/release");
  await sending;
  expect(await service.waitForRequests("/channels/*/posts")).toHaveLength(2);

  await store.dispatch(purgeOfflineStore(() => () => {}));
  await store.dispatch(checkoutEnterprise(enterprises.a));
  await store.dispatch(getPostsBefore(channel, 0, 30));
  expect(read(store).at(-1)).toMatchObject({ message: "再见", status: "SendFail" });
  store.dispatch(retryGroupPosts());
  await store.dispatch(sendGroupPosts());
  expect(await readNewest(3)).toEqual(["报告", "1.txt", "再见"]);
});

test("a sign-out stops the user's unsent posts, and the next user's go out at once", async () => {
  await service.dev("POST /rules", { path: "/files", hold: "slow" });
  write("王五的", "1.txt");
  const sending = store.dispatch(sendGroupPosts());
  await service.waitForRequests("/files");
  await store.dispatch(logout());

  await service.signIn(lisi, store);
  await store.dispatch(getPostsBefore(channel, 0, 30));
  write("李四的");
  await store.dispatch(sendGroupPosts());
  await service.dev("POST /rules/slow/release");
  await sending;
  expect(await service.waitForRequests("/channels/*/posts")).toHaveLength(1);
  expect(await readNewest(2)).toEqual([expect.not.stringMatching("王五的"), "李四的"]);
});

test("the pickers' copies are deleted, except those of unsent files", async () => {
  const [kept, left] = ["memory:/ImagePicker/1a-2b.jpeg", "memory:/ImagePicker/3c-4d.mp4"] as const;
  for (const uri of [kept, left]) await copyFile("data:text/plain,content", uri);
  const files = [buildFileUploadData({ uri: kept, name: "1.jpeg", type: "image/jpeg", size: 7 })];
  store.dispatch(createPendingPosts(channel, { message: "", files }));
  await store.dispatch(deleteOrphanedCopies());
  expect(await Promise.all([kept, left].map(statFile))).toEqual([expect.anything(), null]);
});
