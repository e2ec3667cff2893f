import type { DepartmentBody } from "@/client/routes/organisation";
import { DepartmentClient } from "@/client/routes/organisation";
import { handleTreeStruct } from "@/common/trees";
import type { Id } from "@/records/common";
import type { DepartmentView } from "@/records/organisation";
import type { Action } from "@/store/action";
import { batchActions } from "@/store/batchActions";
import * as actions from "@/store/departments/actions";
import { getDepartmentPath, getRootDepartmentId } from "@/store/departments/selectors";
import { getCurrentEnterpriseId } from "@/store/enterprise/selectors";
import { fillRecord } from "@/store/fillRecords";
import type { RootState, Thunk } from "@/store/types";

import { ask, change, once, removal, request } from "../request";

type Departments = Record<string, DepartmentView | undefined>;

/** Loads a department; 0 stands for the root. */
export const loadSingleDepartment = (departmentId: number) =>
  request(async (dispatch, getState) => {
    const department = await DepartmentClient.getDepartment(getCurrentEnterpriseId(getState()), departmentId);
    const received: Action[] = [actions.receiveDepartments({ [department.id]: department })];
    if (!departmentId) received.push(actions.receiveDepartmentRootId(department.id));
    dispatch(batchActions(received));
    return department;
  });

export const loadDepartmentChildren = (departmentId: number) =>
  request(async (dispatch, getState) => {
    const enterpriseId = getCurrentEnterpriseId(getState());
    const children = fillRecord(await DepartmentClient.getDepartmentChildren(enterpriseId, departmentId), {});
    // An object's numeric keys come in ascending order.
    const childIds = Object.keys(children).map(Number);
    dispatch(
      batchActions([
        actions.receiveDepartmentChildren(departmentId, childIds),
        actions.receiveDepartments(children),
      ]),
    );
    return children;
  });

/** Loads the children of several departments and returns their ids, without those that failed to load. */
export const loadDepartmentsChildren =
  (departmentIds: number[]): Thunk<Promise<{ data: number[] }>> =>
  async (dispatch) => {
    const loads = await Promise.all(departmentIds.map((id) => dispatch(loadDepartmentChildren(id))));
    return { data: loads.flatMap(({ data = {} }) => Object.keys(data).map(Number)) };
  };

/** Loads a department with everything below it; 0 loads the whole enterprise. */
export const loadDepartmentTree = (departmentId: number) =>
  request(async (dispatch, getState) => {
    const tree = await DepartmentClient.getDepartmentTree(getCurrentEnterpriseId(getState()), departmentId);
    const { idMap, idToChildIdsMap } = handleTreeStruct(tree);
    const received: Action[] = [
      actions.receiveDepartments(idMap),
      actions.receiveDepartmentsChildren(idToChildIdsMap),
    ];
    if (!departmentId)
      received.push(actions.receiveDepartmentRootId(tree.id), actions.receiveFullTreeLoaded(true));
    dispatch(batchActions(received));
    return tree;
  });

/** Loads a page of a department's members. `before` is the id of the last member already loaded, or 0. */
export const loadDepartmentMembers = (departmentId: number, before: number, count = 50) =>
  ask(() => DepartmentClient.loadStaffsInDepartment(departmentId, before, count));

/** Loads the departments in which the user has the role. */
export const loadDepartmentsByRole = (role: string) =>
  ask((enterpriseId) => DepartmentClient.getDepartmentsByRole(enterpriseId, role));

/** Loads the departments with all departments above them. */
export const loadDepartmentFullPaths = (departmentIds: number[]) =>
  request(async (dispatch, getState) => {
    if (!departmentIds.length) return {};
    const enterpriseId = getCurrentEnterpriseId(getState());
    const reply = await DepartmentClient.getDepartmentFullPaths(enterpriseId, departmentIds);
    const departments = fillRecord(reply, {});
    dispatch(batchActions(receivedPaths(getState(), departments, departmentIds)));
    return departments;
  });

/** Loads a person's departments with all departments above them. */
export const loadStaffDepartmentFullPaths = (userId: Id) =>
  once(
    `staffDepartments/${userId}`,
    request(async (dispatch, getState) => {
      const enterpriseId = getCurrentEnterpriseId(getState());
      const reply = await DepartmentClient.getStaffDepartmentFullPaths(enterpriseId, userId);
      const departments = reply.departments ?? {};
      const department_ids = reply.department_ids ?? [];
      dispatch(
        batchActions([
          ...receivedPaths(getState(), departments, department_ids),
          actions.receiveStaffDepartmentIds(userId, department_ids),
          actions.receiveStaffMainDepartmentId(userId, reply.main_department_id),
        ]),
      );
      return { departments, department_ids };
    }),
  );

/** Returns the actions that store departments, and the root at the start of their paths if it is unknown. */
function receivedPaths(state: RootState, departments: Departments, [firstId = 0]: number[]): Action[] {
  const [root] = getDepartmentPath(departments, firstId);
  const received = actions.receiveDepartments(departments);
  return root && !getRootDepartmentId(state)
    ? [received, actions.receiveDepartmentRootId(root.id)]
    : [received];
}

// These changes reach the store through events from the service.

export const addDepartment = (department: DepartmentBody) =>
  ask(() => DepartmentClient.addDepartment(department));

/** Checks whether the parent already has a department with this name. */
export const checkDepartmentExisted = (name: string, parentId: number) =>
  ask(() => DepartmentClient.checkDepartmentExisted(name, parentId));

/** Changes a department; `mode` "single" changes one value. People in `member_ids` are added to the members. */
export const modifyDepartment = (changes: Partial<DepartmentBody>, departmentId: number, mode?: "single") =>
  change(`departments/${departmentId}`, () => DepartmentClient.modifyDepartment(changes, departmentId, mode));

export const deleteDepartment = (departmentId: number) =>
  removal(() => DepartmentClient.deleteDepartment(departmentId));

export const setDepartmentManager = (departmentId: number, body: object) =>
  ask(() => DepartmentClient.setDepartmentManager(departmentId, body));

export const moveDepartmentMembers = (originId: number, targetId: number, userIds: Id[]) =>
  change(`departments/${originId}`, () =>
    DepartmentClient.moveDepartmentMembers(originId, targetId, userIds),
  );

export const addDepartmentHRG = (departmentId: number, userId: Id) =>
  ask((enterpriseId) => DepartmentClient.addDepartmentHRG(enterpriseId, departmentId, userId));

export const removeDepartmentHRG = (departmentId: number, userId: Id) =>
  ask((enterpriseId) => DepartmentClient.removeDepartmentHRG(enterpriseId, departmentId, userId));

export const addMainDepartment = (departmentId: number, userId: Id) =>
  ask((enterpriseId) => DepartmentClient.addMainDepartment(enterpriseId, departmentId, userId));

export const removeMainDepartment = (departmentId: number, userId: Id) =>
  ask((enterpriseId) => DepartmentClient.removeMainDepartment(enterpriseId, departmentId, userId));
