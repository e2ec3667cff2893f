import { checkoutEnterprise } from "@/store/enterprise/actions";
import { getAllPosts } from "@/store/posts/selectors";
import type { AppStore } from "@/store/types";
import { getCurrentUserId } from "@/store/users/selectors";
import { connectToService } from "@/testing/connectToService";

import { loadPostSummaryList } from "./channels";
import { forwardOnce, type ForwardMode } from "./forwardOnce";
import { recallPost } from "./postChanges";
import { getPostsBefore } from "./postPages";
import { fixedId } from "../../../service/core/data";
import { createFile } from "../../../service/routes/messaging/files";

const source = fixedId("shilikejichat");
const target = fixedId("welcome");

let service: Awaited<ReturnType<typeof connectToService>>;
let store: AppStore;
let ids: number[];

beforeAll(async () => {
  service = await connectToService();
});
afterAll(() => service.close());
beforeEach(async () => {
  await service.dev("POST /reset", { seed: "small" });
  store = await service.signIn("13800000001");
  ids = (await read(source)).map(({ id }) => id).sort((a, b) => a - b);
});

const read = async (channelId: string) => (await store.dispatch(getPostsBefore(channelId, 0, 30))).data!;

const send = async (forward: Omit<Parameters<typeof forwardOnce>[0], "channelId" | "targetIds">) => {
  const { error } = await store.dispatch(forwardOnce({ channelId: source, targetIds: [target], ...forward }));
  return !error;
};

/** Sends a forward that the service carries out, but whose response is lost. */
async function loseResponse(forward: Parameters<typeof send>[0]) {
  const path = "/channels/*/*/forward";
  await service.dev("POST /rules", { path, hold: "lost" });
  return service.timeOutFirstRequest(path, () => send(forward));
}

test.each<ForwardMode>(["Each", "Combine"])(
  "a forward whose response is lost arrives once (%s)",
  async (mode) => {
    const before = (await read(target)).length;
    const arrived = before + (mode === "Each" ? ids.length : 1);
    const forward = { ids, kind: "post", mode } as const;

    // Looking up whether the forward has arrived fails, too, so it can only be sent again.
    await service.dev("POST /rules", { path: `/channels/${target}/posts/0/before/*`, status: 500 });
    expect(await loseResponse(forward)).toBe(false);
    expect(await send(forward)).toBe(true);
    expect(await read(target)).toHaveLength(arrived);
  },
);

test("a long forward whose response is lost arrives once", async () => {
  const posts = Array.from({ length: 35 }, (_, i) => ({ user_id: fixedId("lisi"), message: `第 ${i} 条` }));
  for (const post of posts) await service.dev("POST /posts", { channel_id: source, ...post });
  const { data = [] } = await store.dispatch(getPostsBefore(source, 0, 35));
  const forward = {
    ids: data.map(({ id }) => id).sort((a, b) => a - b),
    kind: "post",
    mode: "Each",
  } as const;
  expect(await loseResponse(forward)).toBe(true);
});

test("the user's own short answer is not mistaken for a forward that ends with the same words", async () => {
  const user_id = fixedId("lisi");
  for (const message of ["明天九点开会", "好的"])
    await service.dev("POST /posts", { channel_id: source, user_id, type: "custom_generic", message });
  const posts = await read(source);
  const forward = { ids: [posts[1]!.id, posts[0]!.id], kind: "post", mode: "Each" } as const;
  await service.dev("POST /rules", { path: "/channels/*/posts/forward", drop: true });
  expect(await send(forward)).toBe(false);
  const own = { user_id: getCurrentUserId(store.getState()), type: "custom_generic", message: "好的" };
  await service.dev("POST /posts", { channel_id: target, ...own });
  const before = (await read(target)).length;
  expect(await send(forward)).toBe(true);
  expect(await read(target)).toHaveLength(before + 2);
});

test("a forwarded file that is known only from its post arrives once", async () => {
  const user_id = fixedId("wangwu");
  const file = createFile("合同.txt", source, user_id, { content: "第一条", mime_type: "text/plain" });
  await service.dev("POST /posts", { channel_id: source, user_id, type: "custom_file", file });
  await read(source);
  const before = (await read(target)).length;
  const forward = { ids: [file.id], kind: "file", mode: "Each" } as const;
  expect(await loseResponse(forward)).toBe(true);
  expect(await read(target)).toHaveLength(before + 1);
});

test("a forward that was refused or never arrived counts as failed", async () => {
  const forward = { ids: ids.slice(0, 1), kind: "post", mode: "Each" } as const;
  for (const rule of [{ status: 500 }, { drop: true }]) {
    await service.dev("POST /rules", { path: "/channels/*/posts/forward", ...rule });
    expect(await send(forward)).toBe(false);
  }
  const before = (await read(target)).length;
  expect(await send(forward)).toBe(true);
  expect(await read(target)).toHaveLength(before + 1);
});

test("an equal earlier post is not mistaken for the forwarded one", async () => {
  const forward = { ids: ids.slice(0, 1), kind: "post", mode: "Each" } as const;
  expect(await send(forward)).toBe(true);
  // The channel summary contains the id of the newest message, while the messages themselves are not in the store.
  await store.dispatch(loadPostSummaryList([target]));
  await service.dev("POST /rules", { path: "/channels/*/posts/forward", drop: true });
  expect(await send(forward)).toBe(false);
});

test("a recalled post cannot be forwarded", async () => {
  const forward = { ids: ids.slice(0, 1), kind: "post", mode: "Each" } as const;
  await store.dispatch(recallPost(ids[0]!));
  expect(await send(forward)).toBe(false);
});

test("a forward that ends after an enterprise switch succeeds and stores no posts", async () => {
  const path = "/channels/*/posts/forward";
  await service.dev("POST /rules", { path, hold: "slow" });
  const sending = send({ ids, kind: "post", mode: "Each" });
  await service.waitForRequests(path);
  store.dispatch(checkoutEnterprise("another"));
  await service.dev("POST /rules/slow/release");
  expect(await sending).toBe(true);
  expect(getAllPosts(store.getState())).toEqual({});
});
