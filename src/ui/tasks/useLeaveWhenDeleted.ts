import { useEffect, useRef, useState } from "react";

import { alert } from "@/navigation/alert";
import { resetToChannelList } from "@/navigation/helpers";
import type { Id } from "@/records/common";
import type { Task } from "@/records/tasks";
import { getCurrentEnterpriseId } from "@/store/enterprise/selectors";
import { useSelector } from "@/store/hooks";
import { useIsSeen } from "@/ui/lists/useIsSeen";

/**
 * Leaves a screen about a task after the task is deleted. The alert waits until the screen is visible, because other
 * screens of the same tree may cover it.
 */
export function useLeaveWhenDeleted(componentId: string, task: Task | undefined) {
  const isSeen = useIsSeen(componentId);
  const currentId = useSelector(getCurrentEnterpriseId);
  /** The company in which the task was last seen. */
  const [knownId, setKnownId] = useState<Id>();
  if (task && knownId !== currentId) setKnownId(currentId);
  // A switch to another company also removes all tasks from the store.
  const isDeleted = !task && knownId === currentId;
  const hasAlerted = useRef(false);
  useEffect(() => {
    if (!isDeleted || !isSeen || hasAlerted.current) return;
    hasAlerted.current = true;
    alert(
      "当前任务已被删除，将跳转到主页列表",
      "",
      [{ text: "好的", onPress: () => void resetToChannelList() }],
      { cancelable: false },
    );
  }, [isDeleted, isSeen]);
}
