import { dismissStaffs, reloadStaffViews } from "@/actions/organisation/staffs";
import { alert } from "@/navigation/alert";
import type { Id } from "@/records/common";
import { getStaffByUserId } from "@/store/staffs/selectors";
import type { Thunk } from "@/store/types";

/** Ends the membership of these people and tells the user how it went; false when somebody is still there. */
export const dismissPeople =
  (userIds: Id[], successorId: Id | null): Thunk<Promise<boolean>> =>
  async (dispatch, getState) => {
    // Whoever has left since he was chosen would make the service refuse all of them.
    const getPresent = () => userIds.filter((id) => !getStaffByUserId(getState(), id)?.delete_at);
    const user_ids = getPresent();
    if (user_ids.length) {
      const inheritor_ids = successorId ? user_ids.map(() => successorId) : null;
      const { data, error } = await dispatch(dismissStaffs({ user_ids, inheritor_ids }));
      if (error?.isOutdated || (data && data.status !== "OK")) return false;
      // Only the answer may be lost, or somebody has just left: the service knows who is still there.
      if (error) await dispatch(reloadStaffViews(user_ids));
      if (error && getPresent().length) {
        const isLastAdmin = error.server_error_id === "invalid_final_admin";
        alert(isLastAdmin ? "当前用户是唯一的管理员，不能被离职。" : "离职员工失败");
        return false;
      }
    }
    alert("离职员工成功");
    return true;
  };
