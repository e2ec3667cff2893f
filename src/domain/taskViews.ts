import { HOUR } from "@/constants/general";
import type { Id } from "@/records/common";
import type { Task } from "@/records/tasks";

import { decomposeKey } from "./taskTrees";

/** Constants and rows for the lists and to-do views of tasks. */

export const NameMinLength = 1;
export const NameMaxLength = 32;

// The names under which the collapsed rows of task and project trees are stored, for each of their two views.
export const COLLAPSED_CACHE_KEY = "collapsed_task_and_project_cache";
export const COLLAPSED_STATUS = "collapsed_status";
export const COLLAPSED_DETAIL = "detail";
export const COLLAPSED_MODAL = "modal";

const red = { color: "#F25642", backgroundColor: "rgba(242,86,66,0.2)" };
const blue = { color: "#1677FF", backgroundColor: "rgba(22,119,255,0.2)" };
const orange = { color: "#FFA502", backgroundColor: "rgba(255,165,2,0.2)" };

/** The badges of to-do items. */
export const TaskStatusView = {
  Overdue: { key: "Overdue", text: "已逾期", ...red },
  Risky: { key: "Risky", text: "有风险", ...red },
  ToBeStarted: { key: "ToBeStarted", text: "今天开始", ...blue },
  ToBeFinished: { key: "ToBeFinished", text: "今天截止", ...orange },
  Announcement: { key: "Announcement", text: "通知", ...orange },
} as const;

/** The actions for a to-do item. */
export const TodoActionType = {
  ACK_ANNOUNCEMENT: "AckAnnouncement",
  START_TASK: "StartTask",
  FINISH_TASK: "FinishTask",
  IGNORE: "Ignore",
  DELAY_TASK: "DelayTask",
  PUT_OFF_TASK: "PutOffTask",
  ADD_REPORT: "AddReport",
} as const;

/** Returns how long a task is overdue: in hours, or in days from one day on. Before its end, the count is 0 or less. */
export function calculateTaskOverdue(task: Pick<Task, "end_at"> | null | undefined) {
  const hours = task?.end_at ? Math.floor((Date.now() - task.end_at) / HOUR) : 0;
  return hours < 24 ? { count: hours, unit: "小时" } : { count: Math.floor(hours / 24), unit: "天" };
}

// --- Rows ---

export const ItemTypes = { data: "data", group: "group" } as const;

/** Returns the rows of a flat list, by task id. They cannot be expanded, but each can be watched and opened. */
export const constructTaskListItems = (taskIds: readonly Id[]) =>
  Object.fromEntries(
    taskIds.map((taskId) => [
      taskId,
      {
        type: ItemTypes.data,
        key: taskId,
        taskId,
        depth: 0,
        treeDrawable: true,
        expandDrawable: false,
        watchedDrawable: true,
        doorDrawable: true,
      },
    ]),
  );

/**
 * Returns whether a branch of the tree ends above the row `key`, and the key of the node where this branch leaves the
 * path to `comparedKey`. Both rows must be below the same root.
 */
export function getBeforeToCloseKey(key: string, comparedKey: string, visibleKeys: readonly string[]) {
  const index = visibleKeys.indexOf(key);
  if (index < 2) return { beforeToClose: false };
  const before = decomposeKey(visibleKeys[index - 1]!).pathIds;
  const compared = decomposeKey(comparedKey).pathIds;
  const forkIndex = before.findIndex((id, i) => i > 0 && i < compared.length && id !== compared[i]);
  if (forkIndex < 0) return { beforeToClose: false };
  return { beforeToClose: true, beforeKey: before.slice(0, forkIndex + 1).join("-") };
}
