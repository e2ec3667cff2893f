import { Client1 } from "@/client/client1";
import type { Id } from "@/records/common";
import type { MemberWorkHours } from "@/records/tasks";
import { groupBy } from "@/store/dataHelpers";
import { receivedTaskWorkHoursIds } from "@/store/tasks/actions";

import { ask, change, request } from "../request";

/** The planned and the spent hours of a task's members. */
export const loadTaskMemberWorkHours = (taskId: Id) =>
  request(async (dispatch) => {
    const rows = await Client1.loadTaskMemberWorkHours(taskId);
    dispatch(receivedTaskWorkHoursIds(taskId, rows));
    return rows;
  });

/** The same of several tasks, by task; nothing is stored. */
export const batchLoadTaskWorkHours = (taskIds: Id[]) =>
  ask(async () => groupBy(await Client1.batchGetLTaskWorkHours(taskIds), (row) => row.channel_id));

/** The sums of a task and of what lies below it. */
export const loadTaskWorkHoursSummary = (taskId: Id) => ask(() => Client1.loadTaskWorkHoursSummary(taskId));

// The store follows when the service reports the change.

/** Rows without an id are new. */
export const createOrUpdateTaskMemberWorkHours = (taskId: Id, rows: Partial<MemberWorkHours>[]) =>
  change(`hours/${taskId}`, () => Client1.createOrUpdateTaskMemberWorkHours(taskId, rows));

export const deleteTaskMemberWorkHours = (taskId: Id, rowIds: number[]) =>
  change(`hours/${taskId}`, () => Client1.deleteTaskMemberWorkHours(taskId, rowIds));
