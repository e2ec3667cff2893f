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
 * Loads the members of the given tasks and, with `withPaths`, the paths to the tasks. Renders nothing: it is a separate
 * component so that the list is not rendered again on every change of a task.
 */
export function TaskDetailsLoader({ taskIds, withPaths = false }: Props) {
  const dispatch = useDispatch();
  const tasks = useSelector((state) => getResultFromMapByIds(getAllTasks(state), taskIds) ?? [], isSameArray);
  // Events remove the paths that they make invalid, so these are loaded again.
  const idsWithoutPath = useSelector(
    (state) => (withPaths && taskIds?.filter((id) => !getTaskPath(state, id))) || NONE,
    isSameArray,
  );
  /** Prevents repeated requests for members that the service does not know. */
  const [requestedIds] = useState(() => new Set<Id>());
  const loader = useLoader(async () => {
    const ids = tasks.map(({ id }) => id);
    const members = dispatch((_, getState) => getAllTasksMemberIds(getState(), ids));
    const missingIds = members.filter((id) => !requestedIds.has(id));
    const [people, paths] = await Promise.all([
      dispatch(loadStaffViewsIfNeed(missingIds)),
      dispatch(loadTaskPathsIfNeed(idsWithoutPath)),
    ]);
    if (hasFinalResult(people)) missingIds.forEach((id) => requestedIds.add(id));
    return hasFinalResult(people) && hasFinalResult(paths);
  });
  useEffect(() => {
    if (tasks.length) loader.start();
  }, [tasks, idsWithoutPath, loader]);
  return null;
}
