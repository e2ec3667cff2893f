import { useState } from "react";

import { addParentTasks, removeParentTasks } from "@/actions/work/taskChanges";
import { loadTaskParents, loadTaskPathsIfNeed, loadTasksIfNeed } from "@/actions/work/tasks";
import { showOperateResult } from "@/navigation/helpers";
import type { Id } from "@/records/common";
import type { Task } from "@/records/tasks";
import { useDispatch, useSelector } from "@/store/hooks";
import { isTaskMember } from "@/store/tasks/members";
import { getTaskById, getTaskPath } from "@/store/tasks/selectors";
import { useLoadMissing } from "@/ui/kit/pages/useLoadMissing";
import { ParentFieldEditor } from "@/ui/task_fields/ParentFieldEditor";

/** Shows the parent of a stored task. Choosing the same parent again removes the task from it. */
export function TaskParentRow({ taskId }: { taskId: Id }) {
  const dispatch = useDispatch();
  const parents = useParents(taskId);
  const isMember = useSelector((state) => isTaskMember(state, taskId));
  const [isMoving, setIsMoving] = useState(false);

  const change = async ({ id }: Task) => {
    if (!parents) return;
    setIsMoving(true);
    const parentIds = parents.map((parent) => parent.id);
    const isParent = parentIds.includes(id);
    // The new parent is added first, because users could lose sight of a task without a parent.
    const added = isParent ? undefined : await dispatch(addParentTasks(taskId, [id]));
    const removedIds = isParent ? [id] : parentIds;
    const removed =
      added?.error || !removedIds.length ? undefined : await dispatch(removeParentTasks(taskId, removedIds));
    setIsMoving(false);
    if (added?.error || removed?.error) void showOperateResult(false, "请稍后重试");
  };
  return (
    <ParentFieldEditor
      taskId={taskId}
      // Undefined during a move, because another move would start from the old parents.
      parents={isMoving ? undefined : parents}
      disabled={!isMember}
      handleModifyParent={change}
    />
  );
}

/** Returns the parent on the last known path to the task. Without a path, returns the parents from the service. */
function useParents(taskId: Id): Task[] | undefined {
  const dispatch = useDispatch();
  const paths = useSelector((state) => getTaskPath(state, taskId));
  const parentId = paths?.at(-1)?.at(-1);
  const parent = useSelector((state) => (parentId ? getTaskById(state, parentId) : undefined));
  const [loadedParents, setLoadedParents] = useState<{ paths: Id[][]; parents: Task[] }>();
  const load = async () => {
    if (!paths) return dispatch(loadTaskPathsIfNeed([taskId]));
    if (parentId) return dispatch(loadTasksIfNeed([parentId]));
    const result = await dispatch(loadTaskParents(taskId));
    if (result.data) setLoadedParents({ paths, parents: result.data });
    return result;
  };
  // Also loads again when the task moves, because the store then drops the paths.
  useLoadMissing(!parent, load, paths);

  if (parent) return [parent];
  return loadedParents && loadedParents.paths === paths ? loadedParents.parents : undefined;
}
