import { checkDepartmentExisted } from "@/actions/messaging/departments";
import { alert } from "@/navigation/alert";
import type { Thunk } from "@/store/types";

/** Asks whether no department of that name stands below the superior yet, and tells the user if one does. */
export const isNameFree =
  (name: string, parentId: number): Thunk<Promise<boolean>> =>
  async (dispatch) => {
    const { data } = await dispatch(checkDepartmentExisted(name, parentId));
    if (data && !data.existed) return true;
    alert(data ? "部门名称已存在" : "部门名称校验失败");
    return false;
  };
