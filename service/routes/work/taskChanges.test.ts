import type { EnterprisePostSummary, Post } from "@/records/messaging";
import type { Task } from "@/records/tasks";
import { connectToEvents } from "@/testing/connectToEvents";

import { fixedId } from "../../core/data";

type Ask = Awaited<ReturnType<Awaited<ReturnType<typeof connectToEvents>>["signInOnOtherDevice"]>>;

const [website, build, motion, wangwu, lisi, fengsi] = [
  "website",
  "websitebuild",
  "websitemotion",
  "wangwu",
  "lisi",
  "fengsi",
].map(fixedId) as [string, string, string, string, string, string];

let service: Awaited<ReturnType<typeof connectToEvents>>;
/** The user who is responsible for the task "websitebuild". */
let lilei: Ask;
/** A participant of that task. */
let member: Ask;
beforeAll(async () => {
  service = await connectToEvents();
  await service.dev("POST /reset", { seed: "demo" });
  lilei = await service.signInOnOtherDevice("13800000004");
  member = await service.signInOnOtherDevice("13800000001");
});
afterAll(() => service.close());

const load = (id: string) => lilei<Task>(`GET /tasks/${id}`);

test.each<[string, string, object, string]>([
  ["an unknown field", `/tasks/${build}/modify`, { nonsense: 1 }, "invalid_field"],
  ["a field that the member may not edit", `/tasks/${build}/modify`, { priority: 1 }, "invalid_authority"],
  ["a read-only field", `/tasks/${build}/modify`, { create_at: 1 }, "invalid_authority"],
  ["an empty name", `/tasks/${build}/modify`, { name: " " }, "invalid_field"],
  ["an unknown status", `/tasks/${build}/modify`, { status_ex: "?" }, "invalid_field"],
  ["progress above 100", `/tasks/${build}/modify`, { progress: 101 }, "invalid_field"],
  ["an unknown person", `/tasks/${build}/modify`, { admin_ids: ["nobody"] }, "invalid_field"],
  ["a task without a name", "/tasks/create", { task: { name: "" } }, "invalid_name"],
  [
    "a project below a task",
    "/tasks/create",
    { task: { name: "x", type: "Project" }, parent_ids: [build] },
    "invalid_parent_id",
  ],
  ["a task below its own subtask", `/tasks/${build}/parents`, { parent_ids: [motion] }, "invalid_parent_id"],
])("an invalid task change is refused: %s", async (_, path, body, id) => {
  expect(await member(`POST ${path}`, body)).toMatchObject({ id });
});

test("a member of another project can neither read nor change a task", async () => {
  const stranger = await service.signInOnOtherDevice("13800000008");
  const id = fixedId("mobile");
  for (const line of [`GET /tasks/${id}`, `DELETE /tasks/${id}`, `PUT /tasks/${id}/finish`])
    expect(await stranger(line)).toMatchObject({ status_code: 403 });
});

test("a new task is unread for a person named only in a custom field, until it is deleted", async () => {
  const tester = await service.signInOnOtherDevice("13800000008");
  const countUnread = async () => {
    const [total] = await tester<EnterprisePostSummary[]>("POST /enterprises/posts/summaries", [
      fixedId("shilikeji"),
    ]);
    return total!.unread_count;
  };
  const before = await countUnread();
  const task = { name: "登录页白屏", type: "Bug", tester_ids: [fengsi] };
  const { id } = await member<Task>("POST /tasks/create", { task });
  expect(await countUnread()).toBe(before + 1);
  await member(`DELETE /tasks/${id}`);
  expect(await countUnread()).toBe(before);
});

test("a changed end date or status carries over to parent tasks and subtasks", async () => {
  const { end_at } = await load(website);
  const below = await member<Task>("POST /tasks/create", {
    task: { name: "新动效", end_at: end_at! + 1, admin_ids: [lisi], participant_ids: [fengsi] },
    parent_ids: [motion],
  });
  for (const id of [motion, build, website]) expect((await load(id)).end_at).toBe(end_at! + 1);

  await lilei(`PUT /tasks/${build}/finish`);
  expect(await load(below.id)).toMatchObject({ status: "Finished", status_ex: "已完成" });
  expect((await load(below.id)).finish_at).toBeGreaterThan(0);
  expect((await load(website)).status).toBe("InProgress");

  await member(`POST /tasks/${below.id}/modify`, { status_ex: "进行中" });
  expect(await load(build)).toMatchObject({ status: "InProgress" });
  expect(await load(build)).not.toHaveProperty("finish_at");

  const posts = await lilei<Post[]>(`GET /channels/${below.id}/posts/0/before/30`);
  expect(posts.map(({ type }) => type)).toEqual([
    "system_reopen_channel",
    "system_finish_channel",
    "system_create_channel",
  ]);

  await lilei(`PUT /tasks/${build}/finish`);
  await member("POST /tasks/create", { task: { name: "补一个动效" }, parent_ids: [motion] });
  expect(await load(build)).toMatchObject({ status: "InProgress" });
});

test("deleting a task also deletes its subtasks, and restoring it restores them", async () => {
  expect(await member(`DELETE /tasks/${motion}`)).toMatchObject({ id: "invalid_authority" });
  const ids = [build, motion];
  await lilei(`DELETE /tasks/${build}`);
  expect(await lilei("POST /tasks", ids)).toEqual([]);
  await lilei(`PUT /tasks/${build}/restore`);
  expect((await lilei<Task[]>("POST /tasks", ids)).map(({ status }) => status)).toEqual([
    "InProgress",
    "InProgress",
  ]);
});

test("a task's creator who has left its channel can add to its checklist but not write messages", async () => {
  const parent_ids = [build];
  const { id } = await member<Task>("POST /tasks/create", { task: { name: "x" }, parent_ids });
  await member(`DELETE /channels/${id}/members`, [wangwu]);
  expect(await member(`POST /channels/${id}/steps`, { content: "y" })).toMatchObject({ content: "y" });
  expect(await member(`POST /channels/${id}/posts`, { message: "y" })).toMatchObject({ status_code: 403 });
});

test("a participant removed from a task no longer sees it", async () => {
  const created = await lilei<Task>("POST /tasks/create", { task: { name: "x", participant_ids: [wangwu] } });
  expect(await member(`GET /tasks/${created.id}`)).toMatchObject({ id: created.id });
  await lilei(`POST /tasks/${created.id}/multiple/decrease`, { participant_ids: [wangwu] });
  expect(await member(`GET /tasks/${created.id}`)).toMatchObject({ status_code: 403 });
});
