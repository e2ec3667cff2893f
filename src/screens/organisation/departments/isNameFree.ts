import { checkDepartmentExisted } from "@/actions/organisation/departments";
import { alert } from "@/navigation/alert";
import { getDepartmentViewById } from "@/store/departments/selectors";
import type { Thunk } from "@/store/types";

/**
 * Checks that the superior department has no department with this name yet, and alerts the user if it has one. The
 * department that is being changed does not count, because the response to an earlier attempt may have been lost.
 */
export const isNameFree =
  (name: string, parentId: number, ownId = 0): Thunk<Promise<boolean>> =>
  async (dispatch, getState) => {
    const own = getDepartmentViewById(getState(), ownId);
    if (own?.name === name && own.parent_id === parentId) return true;
    const { data } = await dispatch(checkDepartmentExisted(name, parentId));
    if (data && !data.existed) return true;
    alert(data ? "部门名称已存在" : "部门名称校验失败");
    return false;
  };
