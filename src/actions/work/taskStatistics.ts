/** Statistics about a task and all tasks below it. */
import { Client1 } from "@/client/client1";
import type { Id } from "@/records/common";

import { ask } from "../request";

/** Loads the task's members by the departments that they come from. */
export const loadStatisticTaskDepartmentsMembers = (taskId: Id) =>
  ask(() => Client1.loadStatisticTaskDepartmentsMembers(taskId));

export const loadStatisticTaskDepartmentsWorkHours = (taskId: Id) =>
  ask(() => Client1.loadStatisticTaskDepartmentsWorkHours(taskId));

export const loadStatisticTaskMembersWorkHours = (taskId: Id) =>
  ask(() => Client1.loadStatisticTaskMembersWorkHours(taskId));
