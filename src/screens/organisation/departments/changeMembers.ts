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

/** Those of the ticked people who have left neither the department nor the company since. */
export function getPresentIds(state: RootState, departmentId: number, ticked: SelectionOption[]): Id[] {
  const members = new Set(pickEffectiveMemberIdsFromDepartment(getDepartmentViewById(state, departmentId)));
  const ids = ticked.map(({ id }) => String(id));
  return ids.filter((id) => members.has(id) && !getStaffByUserId(state, id)?.delete_at);
}

/** Lets the user tick people of a department, to move them to another one or to end their membership. */
export const changeMembers =
  (departmentId: number, operateMode: OperateMode): Thunk<Promise<unknown>> =>
  (dispatch, getState) => {
    const accept = async (ticked: SelectionOption[]) => {
      /** Undefined, and the user knows, when there is nobody. */
      const getIds = () => {
        const ids = getPresentIds(getState(), departmentId, ticked);
        if (ids.length) return ids;
        alert(ticked.length ? "所选成员已不在该部门" : "请选择成员");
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

/** False when the user left without choosing where to. He is told the result wherever he has gone meanwhile. */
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
