import { moveDepartmentMembers } from "@/actions/organisation/departments";
import { pickEffectiveMemberIdsFromDepartment } from "@/domain/departmentTree";
import { alert } from "@/navigation/alert";
import { askFor } from "@/navigation/askFor";
import type { Id } from "@/records/common";
import { getDepartmentViewById } from "@/store/departments/selectors";
import type { Thunk } from "@/store/types";
import { chooseDepartments } from "@/ui/pickers/choose";
import { openPicker } from "@/ui/pickers/openPicker";

export type OperateMode = "move" | "dismiss";

/** Lets the user tick people of a department, to move them to another one or to end their membership. */
export const changeMembers =
  (departmentId: number, operateMode: OperateMode): Thunk<Promise<unknown>> =>
  (dispatch) => {
    const accept = async (userIds: Id[]) =>
      operateMode === "move"
        ? dispatch(moveMembers(departmentId, userIds))
        : !!(await askFor("DismissStaff", { userIds }));
    return dispatch(
      openPicker(
        "DepartmentMembers",
        { departmentId, operateMode },
        {
          mode: "multi",
          // Somebody can have left the department since he was ticked.
          read: (state, options) => {
            const present = pickEffectiveMemberIdsFromDepartment(getDepartmentViewById(state, departmentId));
            return options.map(({ id }) => String(id)).filter((id) => present.includes(id));
          },
          accept,
        },
      ),
    );
  };

/** False when the user left without choosing where to. */
const moveMembers =
  (departmentId: number, userIds: Id[]): Thunk<Promise<boolean>> =>
  async (dispatch) => {
    const target = await dispatch(
      chooseDepartments({
        mode: "single",
        accept: async ([chosen]) => {
          const { error } = await dispatch(moveDepartmentMembers(departmentId, chosen!.id, userIds));
          if (error) alert("成员移动失败", "", [{ text: "确定" }]);
          return !error;
        },
      }),
    );
    if (!target) return false;
    await new Promise<void>((resolve) => {
      alert("成员移动成功", "", [{ text: "确定", onPress: resolve }]);
    });
    return true;
  };
