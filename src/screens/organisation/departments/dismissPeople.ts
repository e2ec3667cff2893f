import { dismissStaffs, reloadStaffViews } from "@/actions/organisation/staffs";
import { alert } from "@/navigation/alert";
import type { Id } from "@/records/common";
import { getStaffByUserId } from "@/store/staffs/selectors";
import type { Thunk } from "@/store/types";

/** Dismisses people from the company and shows the result. Resolves to false if one of them is still there. */
export const dismissPeople =
  (userIds: Id[], successorId: Id | null): Thunk<Promise<boolean>> =>
  async (dispatch, getState) => {
    // The service would refuse all of them if one has already left.
    const getRemaining = () => userIds.filter((id) => !getStaffByUserId(getState(), id)?.delete_at);
    const user_ids = getRemaining();
    if (user_ids.length) {
      const inheritor_ids = successorId ? user_ids.map(() => successorId) : null;
      const { data, error } = await dispatch(dismissStaffs({ user_ids, inheritor_ids }));
      if (error?.isOutdated || (data && data.status !== "OK")) return false;
      // The people may have left despite the error: the response may be lost, or one of them may have left just before.
      // Their records show who is still there.
      if (error) await dispatch(reloadStaffViews(user_ids));
      if (error && getRemaining().length) {
        const isLastAdmin = error.server_error_id === "invalid_final_admin";
        alert(isLastAdmin ? "当前用户是唯一的管理员，不能被离职。" : "离职员工失败");
        return false;
      }
    }
    alert("离职员工成功");
    return true;
  };
