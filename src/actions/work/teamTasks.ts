import { Client1 } from "@/client/client1";
import { TaskTeamClient, type TeamCriteria } from "@/client/routes/work";
import type { Id } from "@/records/common";
import type { Task } from "@/records/tasks";
import { getCurrentEnterpriseId } from "@/store/enterprise/selectors";
import { receivedTaskList } from "@/store/tasks/actions";

import { fetchNextPage } from "../fetchNextPage";
import { ask, request } from "../request";

/** Loads the departments and people whose work the user may see. */
export const loadTasksViewRange = () => ask((enterpriseId) => Client1.loadTasksViewRange(enterpriseId));

/** Loads the number of tasks in each status. An error from the service arrives as `data` with `error` and `message`. */
export const loadTasksStatisticsNumsInTeam = (criteria: TeamCriteria) =>
  ask(async (enterpriseId) => {
    const counts = await TaskTeamClient.loadTasksStatisticsNumsInTeam(enterpriseId, criteria);
    return counts ?? {};
  });

type TodoCriteria = Omit<Parameters<typeof TaskTeamClient.loadTodoTasksByUserIdInTeam>[1], "start">;

const loadTeamTasks = (fetch: (enterpriseId: Id) => Promise<Task[]>) =>
  request(async (dispatch, getState) => {
    const tasks = await fetch(getCurrentEnterpriseId(getState()));
    dispatch(receivedTaskList(tasks));
    return tasks;
  });

/** Loads the next page of the tasks of team members. It repeats at least one of the loaded tasks. */
export const loadTodoTasksByUserIdInTeam = (criteria: TodoCriteria, loadedIds: readonly Id[]) =>
  loadTeamTasks(async (enterpriseId) => {
    const fetch = (start: number) =>
      TaskTeamClient.loadTodoTasksByUserIdInTeam(enterpriseId, { ...criteria, start });
    return (await fetchNextPage(criteria.count, () => loadedIds, fetch)).records;
  });

/** Loads the tasks of team members for a Gantt chart. */
export const loadIntervalRootedTodoTasksInTeam = (criteria: object) =>
  loadTeamTasks((enterpriseId) => TaskTeamClient.loadIntervalRootedTodoTasksInTeam(enterpriseId, criteria));

/** Loads a member's tasks that end in the given period and have no estimate. */
export const loadWorkHoursUnset = (criteria: Parameters<typeof TaskTeamClient.loadWorkHoursUnset>[1]) =>
  ask(async (enterpriseId) => (await TaskTeamClient.loadWorkHoursUnset(enterpriseId, criteria)).data ?? []);
