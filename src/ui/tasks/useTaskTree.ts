import { useState } from "react";

import { loadTaskTree } from "@/actions/work/tasks";
import type { Result } from "@/common/result";
import type { Id } from "@/records/common";
import { useDispatch, useSelector } from "@/store/hooks";
import { makeGetCompletedTaskTreeById } from "@/store/tasks/selectors";

/** Returns whether all tasks below a task are loaded, and the props with which `Loaded` loads them. */
export function useTaskTree(taskId: Id) {
  const dispatch = useDispatch();
  const [getTree] = useState(makeGetCompletedTaskTreeById);
  const isComplete = useSelector((state) => !!getTree(state, taskId));

  // Once the tree has loaded, the page stays visible while tasks that are added later are loaded.
  const [wasLoaded, setWasLoaded] = useState(false);
  const load = async () => {
    const result: Result<unknown> = isComplete ? { data: true } : await dispatch(loadTaskTree(taskId));
    if (!result.error) setWasLoaded(true);
    return result;
  };
  return { isReady: isComplete || wasLoaded, reloadKey: isComplete, load };
}
