import { useEffect, useState } from "react";

import { loadStaffViewsIfNeed } from "@/actions/organisation/staffs";
import { loadTaskPathsIfNeed } from "@/actions/work/tasks";
import { hasFinalResult } from "@/common/result";
import type { Id } from "@/records/common";
import { getResultFromMapByIds, isSameArray } from "@/store/dataHelpers";
import { useDispatch, useSelector } from "@/store/hooks";
import { getAllTasksMemberIds } from "@/store/tasks/members";
import { getAllTasks, getTaskPath } from "@/store/tasks/selectors";
import { useLoader } from "@/ui/kit/pages/useLoader";

const NONE: Id[] = [];

interface Props {
  taskIds: readonly Id[] | null | undefined;
  withPaths?: boolean;
}

/**
 * Loads the people of these tasks and, where asked for, the ways to them. Draws nothing: it follows every change of the
 * tasks, which the list itself must not be drawn again for.
 */
export function TaskDetailsLoader({ taskIds, withPaths = false }: Props) {
  const dispatch = useDispatch();
  const tasks = useSelector((state) => getResultFromMapByIds(getAllTasks(state), taskIds) ?? [], isSameArray);
  // Events take away what they have made wrong.
  const withoutPath = useSelector(
    (state) => (withPaths && taskIds?.filter((id) => !getTaskPath(state, id))) || NONE,
    isSameArray,
  );
  /** Somebody whom the service does not know is not asked for again. */
  const [asked] = useState(() => new Set<Id>());
  const loader = useLoader(async () => {
    const ids = tasks.map(({ id }) => id);
    const members = dispatch((_, getState) => getAllTasksMemberIds(getState(), ids));
    const wanted = members.filter((id) => !asked.has(id));
    const [people, paths] = await Promise.all([
      dispatch(loadStaffViewsIfNeed(wanted)),
      dispatch(loadTaskPathsIfNeed(withoutPath)),
    ]);
    if (hasFinalResult(people)) wanted.forEach((id) => asked.add(id));
    return hasFinalResult(people) && hasFinalResult(paths);
  });
  useEffect(() => {
    if (tasks.length) loader.start();
  }, [tasks, withoutPath, loader]);
  return null;
}
