import type { Result } from "@/common/result";
import type { AppStore, Thunk } from "@/store/types";
import { connectToService } from "@/testing/connectToService";

import { channelPinned, deleteChannelMembers } from "./messaging/channels";
import { createPostImmediately, flaggedPost, recallPost } from "./messaging/postChanges";
import { createStep, removeStep } from "./work/steps";
import { createTask, deleteTask, finishTask, modifyTaskMultipleValues } from "./work/taskChanges";
import { fixedId } from "../../service/core/data";

const chat = fixedId("shilikejichat");
const [wangwu, hanmeimei] = [fixedId("wangwu"), fixedId("hanmeimei")];

let service: Awaited<ReturnType<typeof connectToService>>;
let store: AppStore;
beforeAll(async () => (service = await connectToService()));
beforeEach(async () => {
  await service.dev("POST /reset", { seed: "small" });
  store = await service.signIn("13800000001");
});
afterAll(() => service.close());

const makeTask = async (values = {}) => {
  const { data } = await store.dispatch(
    createTask({ task: { name: "订会议室", type: "Task", ...values }, parent_ids: [] }),
  );
  return data!.id;
};
/** Creates a task as a colleague and makes the user responsible for it. */
const getTask = async () => {
  store = await service.signIn("13800000002");
  const id = await makeTask({ admin_ids: [wangwu] });
  store = await service.signIn("13800000001");
  return id;
};
const write = async () => {
  const { data } = await store.dispatch(createPostImmediately(chat, { pending_ids: [-1], message: "一" }));
  return data![0]!.id;
};

test.each<[string, () => Promise<Thunk<Promise<Result<unknown>>>>]>([
  ["a finished task", async () => finishTask(await makeTask())],
  ["a deleted task", async () => deleteTask(await makeTask())],
  ["a deleted step", async () => removeStep((await store.dispatch(createStep(chat, "一"))).data!.id)],
  [
    "a task that was handed over",
    async () => modifyTaskMultipleValues(await getTask(), { admin_ids: [hanmeimei] }),
  ],
  ["a task that was left", async () => deleteChannelMembers(await getTask(), [wangwu])],
  ["a pinned conversation", async () => channelPinned(chat, "put")],
  ["a flagged message", async () => flaggedPost(chat, await write())],
  ["a recalled message", async () => recallPost(await write())],
])("%s gives no error when only the response is lost", async (_, prepare) => {
  const change = await prepare();
  for (const method of ["PUT", "DELETE", "POST"])
    await service.dev("POST /rules", { method, path: "**", hold: "lost" });
  const { error } = await service.timeOutFirstRequest("**", () => store.dispatch(change));
  expect(error).toBeUndefined();
});
