import { useState } from "react";

import { loadTaskTree } from "@/actions/work/tasks";
import type { Result } from "@/common/result";
import type { Id } from "@/records/common";
import { useDispatch, useSelector } from "@/store/hooks";
import { makeGetCompletedTaskTreeById } from "@/store/tasks/selectors";

/** Whether all that lies below a task is there, with what `Loaded` needs until then. */
export function useTaskTree(taskId: Id) {
  const dispatch = useDispatch();
  const [getTree] = useState(makeGetCompletedTaskTreeById);
  const isComplete = useSelector((state) => !!getTree(state, taskId));

  // What joins the tree later is loaded under the open page.
  const [wasLoaded, setWasLoaded] = useState(false);
  const load = async () => {
    const result: Result<unknown> = isComplete ? { data: true } : await dispatch(loadTaskTree(taskId));
    if (!result.error) setWasLoaded(true);
    return result;
  };
  return { isThere: isComplete || wasLoaded, of: isComplete, load };
}
