import { useState } from "react";

import { deleteChannelMembers } from "@/actions/messaging/channels";
import { alert } from "@/navigation/alert";
import { leave } from "@/navigation/nav";
import type { Id } from "@/records/common";
import { getResultFromMapByIds } from "@/store/dataHelpers";
import { useDispatch, useSelector } from "@/store/hooks";
import { getObjective, getObjectiveMemberIds } from "@/store/objectives/selectors";
import { makeGetStaffs } from "@/store/staffs/selectors";
import { getCurrentUserId } from "@/store/users/selectors";

/** Returns those members of an objective whose staff records are loaded, and a function to remove members. */
export function useMembers(objectiveId: Id, screenId: string) {
  const dispatch = useDispatch();
  const objective = useSelector((state) => getObjective(state, objectiveId));
  const [getStaffs] = useState(makeGetStaffs);
  const staffs = useSelector((state) => getStaffs(state, getObjectiveMemberIds(state, objectiveId)));
  const userId = useSelector(getCurrentUserId);

  return {
    admins: getResultFromMapByIds(staffs, objective?.admin_ids) ?? [],
    participants: getResultFromMapByIds(staffs, objective?.participant_ids) ?? [],
    /** Removes members, and then closes the screen unless the user is one of them. */
    async remove(userIds: Id[]) {
      const { error } = await dispatch(deleteChannelMembers(objectiveId, userIds));
      if (error) alert("成员移除失败", "", [{ text: "确认" }]);
      else if (!userIds.includes(userId)) leave(screenId);
    },
  };
}
