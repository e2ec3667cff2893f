import { useEffect, useRef, useState } from "react";

import { alert } from "@/navigation/alert";
import { resetToChannelList } from "@/navigation/helpers";
import type { Task } from "@/records/tasks";
import { getCurrentEnterpriseId } from "@/store/enterprise/selectors";
import { useSelector } from "@/store/hooks";
import { useIsSeen } from "@/ui/lists/useIsSeen";

/** For a screen about one task: says so once the user sees it, which may lie under others of the same tree. */
export function useLeaveWhenDeleted(componentId: string, task: Task | undefined) {
  const isSeen = useIsSeen(componentId);
  const currentId = useSelector(getCurrentEnterpriseId);
  const enterpriseId = task?.enterprise_id;
  const [knownId, setKnownId] = useState(enterpriseId);
  if (enterpriseId && enterpriseId !== knownId) setKnownId(enterpriseId);
  // A switch to another company takes all tasks away.
  const isDeleted = !enterpriseId && knownId === currentId;
  const hasTold = useRef(false);
  useEffect(() => {
    if (!isDeleted || !isSeen || hasTold.current) return;
    hasTold.current = true;
    alert(
      "当前任务已被删除，将跳转到主页列表",
      "",
      [{ text: "好的", onPress: () => void resetToChannelList() }],
      { cancelable: false },
    );
  }, [isDeleted, isSeen]);
}
