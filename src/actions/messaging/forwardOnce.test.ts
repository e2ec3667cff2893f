import { Client1 } from "@/client/client1";
import { checkoutEnterprise } from "@/store/enterprise/actions";
import { getAllPosts } from "@/store/posts/selectors";
import type { AppStore } from "@/store/types";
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

/** Without an answer, though the service does its work. */
async function loseAnswer(forward: Parameters<typeof send>[0]) {
  const path = "/channels/*/*/forward";
  await service.dev("POST /rules", { path, hold: "lost" });
  await service.dev("DELETE /requests");
  Client1.setRequestTimeout(200);
  const sending = send(forward);
  await service.untilAsked(path);
  Client1.setRequestTimeout(30_000);
  return sending;
}

test.each<ForwardMode>(["Each", "Combine"])(
  "what arrives without an answer comes once (%s)",
  async (mode) => {
    const before = (await read(target)).length;
    const arrived = before + (mode === "Each" ? ids.length : 1);
    const forward = { ids, kind: "post", mode } as const;

    // The look whether it has arrived fails too: all that is left is to send it again.
    await service.dev("POST /rules", { path: `/channels/${target}/posts/0/before/*`, status: 500 });
    expect(await loseAnswer(forward)).toBe(false);
    expect(await send(forward)).toBe(true);
    expect(await read(target)).toHaveLength(arrived);
  },
);

test("a file that is known from its message alone comes once", async () => {
  const user_id = fixedId("wangwu");
  const file = createFile("合同.txt", source, user_id, { content: "第一条", mime_type: "text/plain" });
  await service.dev("POST /posts", { channel_id: source, user_id, type: "custom_file", file });
  await read(source);
  const before = (await read(target)).length;
  const forward = { ids: [file.id], kind: "file", mode: "Each" } as const;
  expect(await loseAnswer(forward)).toBe(true);
  expect(await read(target)).toHaveLength(before + 1);
});

test("what was refused or never arrived is not taken for sent", async () => {
  const forward = { ids: ids.slice(0, 1), kind: "post", mode: "Each" } as const;
  for (const rule of [{ status: 500 }, { drop: true }]) {
    await service.dev("POST /rules", { path: "/channels/*/posts/forward", ...rule });
    expect(await send(forward)).toBe(false);
  }
  const before = (await read(target)).length;
  expect(await send(forward)).toBe(true);
  expect(await read(target)).toHaveLength(before + 1);
});

test("an equal message that was there before is not taken for the new one", async () => {
  const forward = { ids: ids.slice(0, 1), kind: "post", mode: "Each" } as const;
  expect(await send(forward)).toBe(true);
  // The list of channels tells of the newest message, without the messages themselves.
  await store.dispatch(loadPostSummaryList([target]));
  await service.dev("POST /rules", { path: "/channels/*/posts/forward", drop: true });
  expect(await send(forward)).toBe(false);
});

test("a message that was recalled meanwhile goes nowhere", async () => {
  const forward = { ids: ids.slice(0, 1), kind: "post", mode: "Each" } as const;
  await store.dispatch(recallPost(ids[0]!));
  expect(await send(forward)).toBe(false);
});

test("what has gone out counts as sent after a switch of the company, which learns nothing of it", async () => {
  const path = "/channels/*/posts/forward";
  await service.dev("POST /rules", { path, hold: "slow" });
  const sending = send({ ids, kind: "post", mode: "Each" });
  await service.untilAsked(path);
  store.dispatch(checkoutEnterprise("another"));
  await service.dev("POST /rules/slow/release");
  expect(await sending).toBe(true);
  expect(getAllPosts(store.getState())).toEqual({});
});
