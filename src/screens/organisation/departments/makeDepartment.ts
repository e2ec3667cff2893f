import { addDepartment, checkDepartmentExisted } from "@/actions/organisation/departments";
import type { DepartmentBody } from "@/client/routes/organisation";
import { alert } from "@/navigation/alert";
import type { Thunk } from "@/store/types";

import { isNameFree } from "./isNameFree";

/** Creates a department and shows the result. Resolves to false if there is no new department. */
export const makeDepartment =
  (department: DepartmentBody): Thunk<Promise<boolean>> =>
  async (dispatch) => {
    const { name, parent_id } = department;
    if (!(await dispatch(isNameFree(name, parent_id)))) return false;
    const { error } = await dispatch(addDepartment(department));
    // Without a status code, the service may have created the department and only the response is lost. The name exists
    // then.
    const isCreated =
      !error ||
      (!error.status_code && !!(await dispatch(checkDepartmentExisted(name, parent_id))).data?.existed);
    alert(isCreated ? "添加成功" : "添加失败");
    return isCreated;
  };
