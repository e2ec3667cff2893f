import { modifyDepartment } from "@/actions/organisation/departments";
import { pickEffectiveMemberIdsFromDepartment } from "@/domain/departmentTree";
import { alert } from "@/navigation/alert";
import { askFor } from "@/navigation/askFor";
import { showModal } from "@/navigation/helpers";
import type { DepartmentView, StaffView } from "@/records/organisation";
import type { Thunk } from "@/store/types";

/** Adds people to a department. At the root, this can only be someone new in the company. */
export const addMembers =
  (department: DepartmentView): Thunk<Promise<void>> =>
  async (dispatch) => {
    const { id, name, parent_id } = department;
    const parentDepartment = { id, name };
    if (!parent_id) return showModal("CreateProfile", { parentDepartment });

    const accept = async (people: StaffView[]) => {
      const { error } = await dispatch(
        modifyDepartment({ member_ids: people.map(({ user_id }) => user_id) }, id, "single"),
      );
      alert(error ? "添加失败" : "添加成功");
      return !error;
    };
    const selectedValue = new Set(pickEffectiveMemberIdsFromDepartment(department));
    await askFor("AddMember", { parentDepartment, selectedValue, accept });
  };
