import { WebsocketEvents } from "@/constants/domain";
import type { Id } from "@/records/common";
import type { DepartmentView } from "@/records/organisation";
import type { Action } from "@/store/action";
import { removeArrayFromArray } from "@/store/dataHelpers";
import * as actions from "@/store/departments/actions";
import { getDepartmentViewById, getRootDepartmentId } from "@/store/departments/selectors";
import { combineArray } from "@/store/reducerHelpers";
import type { RootState } from "@/store/types";

import type { EventFamily, SyncEventResult, WebsocketMessage } from "../eventFamily";
import { inCurrentEnterprise } from "../eventFamily";

/** Returns the ordinary members after a change of manager. The former manager becomes one of them again. */
function processMembersForManager(managerId: Id | undefined, { member_ids = [], roles_map }: DepartmentView) {
  const formerManagerId = roles_map.Manager;
  const members = formerManagerId ? combineArray(member_ids, [formerManagerId]) : member_ids;
  return members.filter((id) => id !== managerId);
}

/** Returns the actions for people who leave departments. Those in `movedIds` then belong to the target alone. */
function processDecreaseMemberIds(targetId: number, departmentIds: number[], userIds: Id[], movedIds: Id[]) {
  const list: Action[] = [];
  if (movedIds.length && targetId) {
    list.push(
      actions.increaseDepartmentMembers(targetId, movedIds),
      actions.receiveStaffsMainDepartmentId(Object.fromEntries(movedIds.map((id) => [id, targetId]))),
      actions.receiveStaffsDepartmentIds(Object.fromEntries(movedIds.map((id) => [id, [targetId]]))),
    );
  }
  const remainingIds = removeArrayFromArray(userIds, movedIds);
  if (remainingIds.length) list.push(actions.decreaseStaffsDepartments(remainingIds, new Set(departmentIds)));
  return list;
}

function handleDepartmentCreatedEvent({ data }: WebsocketMessage<DepartmentView>): SyncEventResult {
  const { enterprise_id, parent_id, id, name, leaf, roles_map = {}, member_ids = [] } = data;
  const department = { enterprise_id, parent_id, id, name, leaf, roles_map, member_ids };
  const people = roles_map.Manager ? [...member_ids, roles_map.Manager] : member_ids;
  return {
    actions: [
      actions.receiveDepartments({ [id]: department }),
      actions.receiveDepartmentChildren(id, []),
      actions.increaseStaffsDepartmentIds(people, [id]),
      actions.updateDepartment(parent_id, { leaf: false }),
      actions.increaseDepartmentChildren(parent_id, [id]),
    ],
  };
}

interface DepartmentRemoved {
  id: number;
  descendant_ids?: number[];
  involved_user_ids?: Id[];
  parent_id: number;
  parent_leaf: boolean;
  /** Members who belong to no other department, and therefore move to the parent. */
  parent_added_member_ids?: Id[];
}

function handleDepartmentRemovedEvent({ data }: WebsocketMessage<DepartmentRemoved>): SyncEventResult {
  const { id, parent_id, descendant_ids = [], involved_user_ids = [], parent_added_member_ids = [] } = data;
  const removedIds = [id, ...descendant_ids];
  return {
    actions: [
      actions.removeDepartments(removedIds),
      actions.removeDepartmentsChildren(removedIds),
      actions.updateDepartment(parent_id, { leaf: data.parent_leaf }),
      actions.decreaseDepartmentChildren(parent_id, [id]),
      ...processDecreaseMemberIds(parent_id, removedIds, involved_user_ids, parent_added_member_ids),
    ],
    needLoadMemberIds: parent_added_member_ids,
  };
}

interface DepartmentUpdated {
  department: Omit<DepartmentView, "member_ids"> & Partial<Pick<DepartmentView, "member_ids">>;
  manager_joined?: boolean;
  increase_member_ids?: Id[];
  decrease_member_ids?: Id[];
  /** The removed members who belong to no other department. */
  to_root_member_ids?: Id[];
  /** The current record of the former parent, when the department was moved. */
  origin_parent_department?: DepartmentView;
}

function handleDepartmentUpdatedEvent(
  { data }: WebsocketMessage<DepartmentUpdated>,
  state: RootState,
): SyncEventResult {
  const { department, increase_member_ids = [], decrease_member_ids = [], to_root_member_ids = [] } = data;
  const { id, parent_id } = department;
  const managerId = department.roles_map?.Manager;
  const storedDepartment = getDepartmentViewById(state, id);
  const list: Action[] = [];
  if (managerId && data.manager_joined) list.push(actions.increaseStaffsDepartmentIds([managerId], [id]));
  if (storedDepartment) {
    const member_ids =
      department.member_ids ?? (managerId && processMembersForManager(managerId, storedDepartment));
    // An empty id clears a role that nobody holds any more.
    const roles_map = { Manager: "", Hrg: "", ...department.roles_map };
    list.push(actions.updateDepartment(id, { ...department, roles_map, ...(member_ids && { member_ids }) }));
  }
  if (decrease_member_ids.length) {
    const rootId = getRootDepartmentId(state);
    list.push(...processDecreaseMemberIds(rootId, [id], decrease_member_ids, to_root_member_ids));
  }
  list.push(actions.increaseStaffsDepartmentIds(increase_member_ids, [id]));

  const origin = data.origin_parent_department;
  const departmentIds: Id[] = [];
  if (origin) {
    // Without its record, a department that was moved would be missing from a list that is loaded only once. If the
    // event lacks the members, the record has to be loaded.
    if (!storedDepartment) {
      const { member_ids } = department;
      if (member_ids) list.push(actions.receiveDepartments({ [id]: { ...department, member_ids } }));
      else departmentIds.push(String(id));
    }
    list.push(
      actions.updateDepartment(origin.id, { leaf: origin.leaf }),
      actions.decreaseDepartmentChildren(origin.id, [id]),
      actions.increaseDepartmentChildren(parent_id, [id]),
      actions.updateDepartment(parent_id, { leaf: false }),
    );
  }
  return { actions: list, departmentIds };
}

interface MembersMoved {
  origin_department_id: number;
  target_department_id: number;
  member_ids: Id[];
}

function handleDepartmentMembersMovedEvent(
  { data }: WebsocketMessage<MembersMoved>,
  state: RootState,
): SyncEventResult {
  const { origin_department_id: originId, target_department_id: targetId, member_ids } = data;
  const managerId = getDepartmentViewById(state, originId)?.roles_map.Manager;
  const list: Action[] = [
    actions.decreaseDepartmentMembers(originId, member_ids),
    actions.increaseDepartmentMembers(targetId, member_ids),
    actions.moveStaffsDepartment(member_ids, originId, targetId),
  ];
  if (managerId && member_ids.includes(managerId))
    list.push(actions.updateDepartment(originId, { roles_map: { Manager: "" } }));
  return { actions: list, needLoadMemberIds: member_ids };
}

function handleDepartmentMembersUpdatedManagerEvent(
  { data: { id, roles_map = {} } }: WebsocketMessage<Pick<DepartmentView, "id"> & Partial<DepartmentView>>,
  state: RootState,
): SyncEventResult {
  const storedDepartment = getDepartmentViewById(state, id);
  if (!storedDepartment) return {};
  const member_ids = processMembersForManager(roles_map.Manager, storedDepartment);
  return { actions: [actions.updateDepartment(id, { roles_map, member_ids })] };
}

export const departmentEvents: EventFamily = {
  [WebsocketEvents.DEPARTMENT_CREATED]: inCurrentEnterprise(handleDepartmentCreatedEvent),
  [WebsocketEvents.DEPARTMENT_REMOVED]: inCurrentEnterprise(handleDepartmentRemovedEvent),
  [WebsocketEvents.DEPARTMENT_UPDATED]: inCurrentEnterprise(handleDepartmentUpdatedEvent),
  [WebsocketEvents.DEPARTMENT_MEMBERS_MOVED]: inCurrentEnterprise(handleDepartmentMembersMovedEvent),
  [WebsocketEvents.DEPARTMENT_MEMBERS_UPDATED_MANAGER]: inCurrentEnterprise(
    handleDepartmentMembersUpdatedManagerEvent,
  ),
};
