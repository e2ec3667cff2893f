import type { StaffView } from "@/records/organisation";
import type { StoredPost } from "@/store/posts/types";

import type { LineContext, Sentence } from "./sentence";
import { writeSystemLine } from "./writeSystemLine";

jest.mock("./linkActions", () => new Proxy({}, { get: () => () => () => undefined }));

const zhang = { user_id: "zhang", name: "张三", nickname: "" };
const li = { user_id: "li", name: "李雷", nickname: "小李" };
const at = (hour: number) => new Date(2025, 2, 5, hour).getTime();

const context: LineContext = {
  channelId: "own",
  currentUserId: "zhang",
  isMember: true,
  isCompanyChat: false,
  descendantIds: ["own", "below"],
  person: li as StaffView,
};

/** Returns the line as text, with links in brackets and further lines after a "/". */
function read(post: Partial<StoredPost>, changes: Partial<LineContext> = {}) {
  const line = writeSystemLine({ status: "Normal", ...post } as StoredPost, { ...context, ...changes });
  if (!line) return line;
  const text = (pieces: Sentence) =>
    pieces.map((piece) => (typeof piece === "string" ? piece : `[${piece.text}]`)).join("");
  const { sentence, after, below = [] } = line;
  return [text(after ? [...sentence, after] : sentence), ...below.map(text)].join("/");
}

const operator = zhang;

test.each<[string, object, string | null]>([
  ["system_remove_from_channel", { operator, members: [li, zhang] }, "张三退出该任务"],
  [
    "system_remove_from_channel",
    { operator, members: [li], channel_type: "Objective" },
    "张三将小李移出目标",
  ],
  ["system_add_to_channel", { members: [li, zhang] }, "小李, 张三加入任务[ 撤销]"],
  ["system_patch_channel", { operator }, null],
  ["system_end_at_channel", { operator, new_end_at: at(8) }, "张三调整截止时间为 2025-03-05 08:00"],
  [
    "system_begin_at_channel",
    { operator, new_begin_at: at(8) },
    "张三将起始时间由 - 变更为 2025-03-05 08:00",
  ],
  [
    "system_begin_at_channel",
    { channels: [{ id: "far", name: "甲" }, null, { id: "below", name: "乙" }], old_begin_at: at(8) },
    "子任务“甲”，“[乙]”起始时间变更，本任务起始时间由 2025-03-05 08:00 调整为 -",
  ],
  [
    "system_end_at_channel",
    { channel: { id: "below", name: "乙" }, child_added: true },
    "新增子任务“[乙]”，本任务截止时间由  调整为 -",
  ],
  [
    "system_priority_channel",
    { operator, old_priority: 4, new_priority: 3 },
    "张三将任务优先级由 紧急 调整为 高",
  ],
  ["system_progress_channel", { operator, new_progress: 30 }, "张三将目标当前值从 0% 调整到 30%"],
  ["system_finish_channel", { operator, childChannel: { name: "乙" } }, '子任务"乙"已完成'],
  [
    "system_finish_channel",
    { channel: { name: "甲" }, childChannel: { name: "乙" } },
    "上级任务状态标识为完成, 此任务状态标识为完成",
  ],
  ["system_update_step_status", { operator, content: "甲", status: "Deleted" }, '张三 完成了清单"甲"'],
  [
    "system_update_ch_goal_value",
    { operator, goal_value: 0.25, goal_unit: "吨" },
    "张三将任务目标当前值从 0吨 调整到 0.25吨",
  ],
  ["system_update_ch_custom_status", { operator, custom_status: "甲" }, "张三 将任务状态由   调整为 甲"],
  ["system_restore_task", { operator: li, task_id: "own" }, "小李(李雷)恢复了本任务"],
  ["system_create_objective", { operator, name: "甲" }, "“张三”创建了目标“[甲]“/参与人："],
  ["system_obj_update_init", { operator, old_init_amount: 0, init_amount: 5 }, "张三将初值调整为5"],
  [
    "system_obj_update_plan",
    { parent_id: "p", parent_name: "甲", old_plan_amount: 1, plan_amount: 2 },
    "父目标“[甲]”的目标值已由“1”调整为“2”/请确认[目标值]和[计划]是否一致",
  ],
  [
    "system_obj_update_finished",
    { operator, way: "progress", old_finished_amount: 1, finished_amount: 2 },
    "“张三”新增一条进度记录，将当前值从“1”调整为“2”，生效时间为-",
  ],
  [
    "system_obj_update_finished",
    { child_id: "c", child_name: "甲", child_finished_amount: 2 },
    "子目标“[甲]”当前值由“0”调整为“2”",
  ],
  [
    "system_obj_update_finished",
    {
      child_id: "c",
      child_name: "甲",
      child_aggregate: true,
      old_finished_amount: 1,
      finished_amount: 1.2,
      unit: "吨",
    },
    "子目标“[甲]”的当前值将自动汇总，当前值增加汇总的“0.2吨”",
  ],
  [
    "system_obj_update_finished",
    {
      child_id: "c",
      child_name: "甲",
      child_old_aggregate: true,
      old_finished_amount: 4,
      finished_amount: 1,
    },
    "子目标“[甲]”的自动汇总被取消，当前值减去汇总的“3”",
  ],
  [
    "system_obj_update_finished",
    {
      child_id: "c",
      child_name: "甲",
      child_old_aggregate: true,
      old_finished_amount: 4,
      finished_amount: 4,
    },
    "子目标“[甲]”的自动汇总被取消",
  ],
  [
    "system_obj_update_unit",
    { operator, old_unit: "吨", unit: "个", old_finished_amount: 3, finished_amount: 1 },
    "“张三”将单位从“吨”调整为“个”，“自动汇总”被取消，汇总上来的“2吨”已减去，请查看[自动汇总]和[计划]是否合理",
  ],
  [
    "system_begin_end_at_objective",
    { parent_id: "p", begin_at: "2025-01-01", end_at: "不详" },
    "父目标日期已调整为“2025-01 ~ ”，日期和计划已不符，请调整[日期]和[计划]",
  ],
  ["system_obj_calc_finished_failed", { error: "Other" }, null],
  ["system_objective_plan_reset", { objective_id: "o" }, "计划已调整，前往[查看计划]"],
])("a system line describes %s with %j", (type, props, text) =>
  expect(read({ type, props: { ...props } })).toBe(text),
);

test("a system line offers its actions only to channel members", () => {
  const created = { type: "system_create_channel", props: { name: "甲", purpose: "乙" } };
  const deleted = { type: "system_deleted_task", props: { operator, task_name: "甲", status: "Deleted" } };
  const guest = { isMember: false };
  expect(read(created)).toBe("/小李发起“甲”任务，目标：“乙”/[ 邀请同事参与]");
  expect(read(created, guest)).toBe("/小李发起“甲”任务，目标：“乙”/");
  expect(read(created, { isCompanyChat: true, person: undefined })).toBe("//");
  expect(read(deleted)).toBe("张三删除了任务“甲”[  恢复任务]");
  expect(read(deleted, guest)).toBe("张三删除了任务“甲”");
});

test("a recalled post is shown as recalled, unless it reports a change to the channel", () => {
  const recalled = { status: "Recall", message: "甲", props: {} } as const;
  const own = { ...recalled, type: "custom_generic", user_id: "zhang" };
  expect(read({ ...own, editable: true })).toBe("你撤回了一条消息[  重新编辑]");
  expect(read(own)).toBe("你撤回了一条消息");
  expect(read({ ...own, user_id: "li", editable: true })).toBe("小李撤回了一条消息");
  expect(read({ ...own, type: "custom_notice" })).toBe("你删除了提醒-甲");
  expect(read({ ...own, type: "system_delay_channel" })).toBe("你撤回了一条消息");
  expect(read({ ...own, type: "system_remove_ch_goal" })).toBe(" 清除了任务目标");
});
