import { moveDepartmentMembers } from "@/actions/organisation/departments";
import { pickEffectiveMemberIdsFromDepartment } from "@/domain/departmentTree";
import { alert } from "@/navigation/alert";
import { askFor } from "@/navigation/askFor";
import type { Id } from "@/records/common";
import { getDepartmentViewById } from "@/store/departments/selectors";
import { getStaffByUserId } from "@/store/staffs/selectors";
import type { RootState, Thunk } from "@/store/types";
import type { SelectionOption } from "@/store/views/types";
import { chooseDepartments } from "@/ui/pickers/choose";
import { openPicker } from "@/ui/pickers/openPicker";

export type OperateMode = "move" | "dismiss";

/** Returns the selected people who are still in the department and in the company. */
export function getPresentIds(state: RootState, departmentId: number, selected: SelectionOption[]): Id[] {
  const members = new Set(pickEffectiveMemberIdsFromDepartment(getDepartmentViewById(state, departmentId)));
  const ids = selected.map(({ id }) => String(id));
  return ids.filter((id) => members.has(id) && !getStaffByUserId(state, id)?.delete_at);
}

/** Lets the user select people of a department, to move them to another one or to dismiss them. */
export const changeMembers =
  (departmentId: number, operateMode: OperateMode): Thunk<Promise<unknown>> =>
  (dispatch, getState) => {
    const accept = async (selected: SelectionOption[]) => {
      /** Alerts the user and returns undefined if nobody is selected, or if none of the selected people are left. */
      const getIds = () => {
        const ids = getPresentIds(getState(), departmentId, selected);
        if (ids.length) return ids;
        alert(selected.length ? "所选成员已不在该部门" : "请选择成员");
      };
      const userIds = getIds();
      if (!userIds) return false;
      return operateMode === "move"
        ? dispatch(moveMembers(departmentId, getIds))
        : !!(await askFor("DismissStaff", { userIds }));
    };
    return dispatch(
      openPicker(
        "DepartmentMembers",
        { departmentId, operateMode },
        { mode: "multi", read: (_, options) => options, accept },
      ),
    );
  };

/**
 * Moves people to a department that the user chooses. Resolves to false if none is chosen. The result is shown even if
 * the user has left the screen in the meantime.
 */
const moveMembers =
  (departmentId: number, getUserIds: () => Id[] | undefined): Thunk<Promise<boolean>> =>
  (dispatch) =>
    new Promise((resolve) => {
      const accept = async ([chosen]: { id: number }[]) => {
        const userIds = getUserIds();
        if (!userIds) return false;
        const { error } = await dispatch(moveDepartmentMembers(departmentId, chosen!.id, userIds));
        if (!error) alert("成员移动成功", "", [{ text: "确定", onPress: () => resolve(true) }]);
        else if (!error.isOutdated) alert("成员移动失败");
        return !error;
      };
      void dispatch(chooseDepartments({ mode: "single", accept })).then((target) => target ?? resolve(false));
    });
