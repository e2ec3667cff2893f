import { Client1 } from "@/client/client1";
import { TaskTeamClient, type TeamCriteria } from "@/client/routes/work";
import type { Id } from "@/records/common";
import type { Task } from "@/records/tasks";
import { getCurrentEnterpriseId } from "@/store/enterprise/selectors";
import { receivedTaskList } from "@/store/tasks/actions";

import { ask, request } from "../request";

/** Whose work the user may look at. */
export const loadTasksViewRange = () => ask((enterpriseId) => Client1.loadTasksViewRange(enterpriseId));

/** How many tasks stand in each status. A refusal comes as data: it holds `error` and what was wrong. */
export const loadTasksStatisticsNumsInTeam = (criteria: TeamCriteria) =>
  ask(async (enterpriseId) => {
    const counts = await TaskTeamClient.loadTasksStatisticsNumsInTeam(enterpriseId, criteria);
    return counts ?? {};
  });

type TodoCriteria = Parameters<typeof TaskTeamClient.loadTodoTasksByUserIdInTeam>[1];

const loadTeamTasks = (fetch: (enterpriseId: Id) => Promise<Task[]>) =>
  request(async (dispatch, getState) => {
    const tasks = await fetch(getCurrentEnterpriseId(getState()));
    dispatch(receivedTaskList(tasks));
    return tasks;
  });

/** One page of what people of the team have to do. */
export const loadTodoTasksByUserIdInTeam = (criteria: TodoCriteria) =>
  loadTeamTasks((enterpriseId) => TaskTeamClient.loadTodoTasksByUserIdInTeam(enterpriseId, criteria));

/** The same for a Gantt chart. */
export const loadIntervalRootedTodoTasksInTeam = (criteria: object) =>
  loadTeamTasks((enterpriseId) => TaskTeamClient.loadIntervalRootedTodoTasksInTeam(enterpriseId, criteria));

/** A member's tasks that end in the span and have no estimate. */
export const loadWorkHoursUnset = (criteria: Parameters<typeof TaskTeamClient.loadWorkHoursUnset>[1]) =>
  ask(async (enterpriseId) => (await TaskTeamClient.loadWorkHoursUnset(enterpriseId, criteria)).data ?? []);
