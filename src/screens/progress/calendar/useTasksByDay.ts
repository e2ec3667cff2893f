import { useMemo, useState } from "react";
import { createSelector } from "reselect";

import type { Ms } from "@/records/common";
import { getResultFromMapByIds } from "@/store/dataHelpers";
import { useSelector } from "@/store/hooks";
import { stableListOptions } from "@/store/stableListOptions";
import { getCalendarCriteriaListKey } from "@/store/tasks/lists/taskLists";
import { getAllTasks, getCriteriaTaskList } from "@/store/tasks/selectors";
import type { RootState } from "@/store/types";

import { getTasksByDay } from "./month";

const makeGetMonthTasks = () =>
  createSelector(
    getAllTasks,
    (state: RootState, month: Ms) =>
      getCriteriaTaskList(state, getCalendarCriteriaListKey(month, "month"))?.ids,
    (tasks, ids) => ids && getResultFromMapByIds(tasks, ids),
    stableListOptions,
  );

/** Returns the tasks of a month for which the user is responsible, by day. Undefined until they are loaded. */
export function useTasksByDay(month: Ms) {
  const [getTasks] = useState(makeGetMonthTasks);
  const tasks = useSelector((state) => getTasks(state, month));
  return useMemo(() => tasks && getTasksByDay(tasks, month), [tasks, month]);
}
