/** Numbers of a task and of all below it. */
import { Client1 } from "@/client/client1";
import type { Id } from "@/records/common";

import { ask } from "../request";

/** The departments that its members come from. */
export const loadStatisticTaskDepartmentsMembers = (taskId: Id) =>
  ask(() => Client1.loadStatisticTaskDepartmentsMembers(taskId));

export const loadStatisticTaskDepartmentsWorkHours = (taskId: Id) =>
  ask(() => Client1.loadStatisticTaskDepartmentsWorkHours(taskId));

export const loadStatisticTaskMembersWorkHours = (taskId: Id) =>
  ask(() => Client1.loadStatisticTaskMembersWorkHours(taskId));
