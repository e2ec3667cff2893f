import { Client1 } from "@/client/client1";
import type { Id } from "@/records/common";
import type { MemberWorkHours } from "@/records/tasks";
import { groupBy } from "@/store/dataHelpers";
import { receivedTaskWorkHoursIds } from "@/store/tasks/actions";

import { ask, change, request } from "../request";

/** Loads the planned and the spent hours of a task's members. */
export const loadTaskMemberWorkHours = (taskId: Id) =>
  request(async (dispatch) => {
    const rows = await Client1.loadTaskMemberWorkHours(taskId);
    dispatch(receivedTaskWorkHoursIds(taskId, rows));
    return rows;
  });

/** Loads the members' hours of several tasks, by task id, without storing them. */
export const batchLoadTaskWorkHours = (taskIds: Id[]) =>
  ask(async () => groupBy(await Client1.batchGetLTaskWorkHours(taskIds), (row) => row.channel_id));

/** Loads the total hours of a task and of the tasks below it. */
export const loadTaskWorkHoursSummary = (taskId: Id) => ask(() => Client1.loadTaskWorkHoursSummary(taskId));

// These changes reach the store through events from the service.

/** Rows without an id are new. */
export const createOrUpdateTaskMemberWorkHours = (taskId: Id, rows: Partial<MemberWorkHours>[]) =>
  change(`hours/${taskId}`, () => Client1.createOrUpdateTaskMemberWorkHours(taskId, rows));

export const deleteTaskMemberWorkHours = (taskId: Id, rowIds: number[]) =>
  change(`hours/${taskId}`, () => Client1.deleteTaskMemberWorkHours(taskId, rowIds));
