import { getPendingRequests } from "@/actions/newerEvents";
import { loadDepartmentChildren, loadSingleDepartment } from "@/actions/organisation/departments";
import { checkoutEnterprise, getEnterprisesByUserId } from "@/actions/organisation/enterprises";
import { loadStaffViewsIfNeed } from "@/actions/organisation/staffs";
import { retryUntilDone } from "@/actions/retryUntilDone";
import { AppEventBus } from "@/common/appEventBus";
import type { Result } from "@/common/result";
import { WebsocketEvents } from "@/constants/domain";
import type { Id } from "@/records/common";
import type { DepartmentView, EnterpriseInfo, StaffView } from "@/records/organisation";
import type { Action } from "@/store/action";
import { arrToIdProfileRecord } from "@/store/dataHelpers";
import * as departmentActions from "@/store/departments/actions";
import {
  getAllDepartments,
  getDepartmentToChildrenMappingsByDepartmentId,
  getDepartmentViewById,
} from "@/store/departments/selectors";
import * as enterpriseActions from "@/store/enterprise/actions";
import { getCurrentEnterpriseId, getEnterpriseIds } from "@/store/enterprise/selectors";
import { combineArray } from "@/store/reducerHelpers";
import * as staffActions from "@/store/staffs/actions";
import { getStaffByUserId } from "@/store/staffs/selectors";
import type { RootState, Thunk } from "@/store/types";
import { getCurrentUserId } from "@/store/users/selectors";

import type { EventFamily, SyncEventResult, WebsocketMessage } from "../eventFamily";
import { changes, inCurrentEnterprise, isOfCurrentEnterprise } from "../eventFamily";

function handleEnterpriseUpdateEvent(
  message: WebsocketMessage<{ enterprise: EnterpriseInfo }>,
  state: RootState,
): SyncEventResult {
  const { enterprise } = message.data;
  const actions: Action[] = [enterpriseActions.updateEnterprise({ [enterprise.id]: enterprise })];
  if (isOfCurrentEnterprise(message, state))
    actions.push(enterpriseActions.receivedCurrentEnterprise(enterprise));
  return { actions };
}

/** Handles the removal of an enterprise, or of the user from an enterprise. */
function handleEnterpriseRemoved(
  message: WebsocketMessage<{ enterprise_id: Id }>,
  state: RootState,
): SyncEventResult {
  // All stored data belongs to the current enterprise, so the app restarts in another one.
  if (isOfCurrentEnterprise(message, state)) return { appEvents: [["PURGE_APP"]] };
  return { actions: [enterpriseActions.removeEnterprise(message.data.enterprise_id)] };
}

/** Removes an enterprise. If it is open, the oldest other one opens, or the user is asked to join or create one. */
export const removeEnterpriseAndResetComplete =
  (enterpriseId: Id): Thunk<Promise<void>> =>
  async (dispatch, getState) => {
    const isCurrent = () => getCurrentEnterpriseId(getState()) === enterpriseId;
    if (isCurrent()) {
      const nextId = getEnterpriseIds(getState()).find((id) => id !== enterpriseId) ?? "";
      await dispatch(checkoutEnterprise(nextId));
      // The user must leave the removed enterprise even when the request has failed.
      if (isCurrent()) dispatch(enterpriseActions.checkoutEnterprise(""));
      if (!nextId) AppEventBus.emit("switch_to_complete_enterprise");
      else if (!getCurrentEnterpriseId(getState())) AppEventBus.emit("RESTART_APP");
    }
    dispatch(enterpriseActions.removeEnterprise(enterpriseId));
  };

interface StaffsAdded {
  enterprise_id: Id;
  user_ids: Id[];
  influenced_department_ids?: number[];
  influenced_parent_department_ids?: number[];
}

const handleStaffsAddedEvent =
  (message: WebsocketMessage<StaffsAdded>): Thunk<Promise<void>> =>
  async (dispatch, getState) => {
    const state = getState();
    if (message.data.user_ids.includes(getCurrentUserId(state))) void dispatch(getEnterprisesByUserId());
    if (!isOfCurrentEnterprise(message, state)) return;

    const pendingRequests = getPendingRequests();
    await dispatch(reloadAffected(message.data));
    if (!pendingRequests.length) return;
    await Promise.all(pendingRequests);
    // The older responses may have overwritten the new data.
    if (isOfCurrentEnterprise(message, getState())) await dispatch(reloadAffected(message.data));
  };

/** Reloads those of the affected people and departments that are in the store. */
const reloadAffected =
  ({
    user_ids,
    influenced_department_ids = [],
    influenced_parent_department_ids = [],
  }: StaffsAdded): Thunk<Promise<void>> =>
  async (dispatch, getState) => {
    const state = getState();
    // People who have rejoined the enterprise are still marked as deleted in the store.
    const rejoinedIds = user_ids.filter((id) => getStaffByUserId(state, id)?.delete_at);
    dispatch(staffActions.removeStaffsByUserIds(rejoinedIds));
    void dispatch(loadStaffViewsIfNeed(rejoinedIds));

    const parentIds = influenced_parent_department_ids.filter((id) =>
      getDepartmentToChildrenMappingsByDepartmentId(state, id),
    );
    const departmentIds = influenced_department_ids.filter((id) => getDepartmentViewById(state, id));
    await Promise.all([
      ...departmentIds.map((id) =>
        dispatch(retryUntilDone(loadDepartmentWithMembers(id), `department/${id}`)),
      ),
      ...parentIds.map((id) =>
        dispatch(retryUntilDone(loadDepartmentChildren(id), `departmentChildren/${id}`)),
      ),
    ]);
  };

const loadDepartmentWithMembers =
  (departmentId: number): Thunk<Promise<Result<unknown>>> =>
  async (dispatch, getState) => {
    const result = await dispatch(loadSingleDepartment(departmentId));
    const { member_ids = [] } = getDepartmentViewById(getState(), departmentId) ?? {};
    return result.error ? result : dispatch(loadStaffViewsIfNeed(member_ids));
  };

interface StaffsRemoved {
  enterprise_id: Id;
  /** Set when the current user was removed. */
  user_id?: Id;
  /** The other people who were removed, each with their former departments. */
  user_ids?: Record<Id, number[] | null>;
}

function handleStaffsRemovedEvent(
  message: WebsocketMessage<StaffsRemoved>,
  state: RootState,
): SyncEventResult {
  const { user_id, user_ids = {} } = message.data;
  if (user_id === getCurrentUserId(state)) return handleEnterpriseRemoved(message, state);
  if (!isOfCurrentEnterprise(message, state)) return {};

  const userIds = Object.keys(user_ids);
  const memberIdsByDepartment = new Map<number, Id[]>();
  for (const [userId, departmentIds] of Object.entries(user_ids))
    for (const id of departmentIds ?? [])
      memberIdsByDepartment.set(id, [...(memberIdsByDepartment.get(id) ?? []), userId]);
  return {
    actions: [
      staffActions.deleteStaffByUserIds(userIds),
      enterpriseActions.removedAdminIdList(userIds),
      departmentActions.removeStaffsDepartmentIds(userIds),
      departmentActions.removeStaffsMainDepartmentId(userIds),
      departmentActions.decreaseDepartmentsMembers(
        [...memberIdsByDepartment].map(([id, member_ids]) => ({ id, member_ids })),
      ),
    ],
  };
}

interface StaffUpdated {
  /** The changed fields. */
  staff: Partial<StaffView> & { user_id: Id };
  increased_departments?: DepartmentView[];
  decreased_departments?: DepartmentView[];
  main_department_id?: number;
  /** The departments where the person is now the manager, and those where the person is now an ordinary member. */
  to_manager_department_ids?: number[];
  to_member_department_ids?: number[];
}

function handleStaffFieldUpdatedEvent(
  { data }: WebsocketMessage<StaffUpdated>,
  state: RootState,
): SyncEventResult {
  const { staff, increased_departments = [], decreased_departments = [], main_department_id } = data;
  const { to_manager_department_ids = [], to_member_department_ids = [] } = data;
  const userId = staff.user_id;
  const actions: Action[] = [];
  if (getStaffByUserId(state, userId))
    actions.push(staffActions.receivedFieldUpdate(getCurrentEnterpriseId(state), userId, staff));

  const received = arrToIdProfileRecord([...increased_departments, ...decreased_departments], getId);
  actions.push(
    departmentActions.receiveDepartments(received),
    departmentActions.increaseStaffsDepartmentIds([userId], increased_departments.map(getId)),
    departmentActions.decreaseStaffsDepartments([userId], new Set(decreased_departments.map(getId))),
  );
  if (main_department_id)
    actions.push(departmentActions.receiveStaffMainDepartmentId(userId, main_department_id));

  const departments = { ...getAllDepartments(state), ...received };
  for (const id of to_manager_department_ids) {
    const { member_ids = [], roles_map = {} } = departments[id] ?? {};
    const formerManagerIds = roles_map.Manager ? [roles_map.Manager] : [];
    const change = { member_ids: combineArray(member_ids, formerManagerIds), roles_map: { Manager: userId } };
    actions.push(departmentActions.updateDepartment(id, change));
  }
  for (const id of to_member_department_ids) {
    const isManager = departments[id]?.roles_map.Manager === userId;
    if (isManager) actions.push(departmentActions.updateDepartment(id, { roles_map: { Manager: null } }));
    actions.push(departmentActions.increaseDepartmentMembers(id, [userId]));
  }
  return { actions };
}

const getId = ({ id }: DepartmentView) => id;

export const enterpriseEvents: EventFamily = {
  [WebsocketEvents.ENTERPRISE_UPDATED]: changes(handleEnterpriseUpdateEvent),
  [WebsocketEvents.ENTERPRISE_FIELD_UPDATED]: changes<Partial<EnterpriseInfo> & { id: Id }>(({ data }) => ({
    actions: [enterpriseActions.updateEnterprise({ [data.id]: data })],
  })),
  [WebsocketEvents.ENTERPRISE_PROPS_UPDATED]: changes<Pick<EnterpriseInfo, "id" | "props">>(({ data }) => ({
    actions: [enterpriseActions.updateEnterpriseProps({ id: data.id, props: data.props })],
  })),
  [WebsocketEvents.ENTERPRISE_REMOVED]: changes(handleEnterpriseRemoved),
  [WebsocketEvents.STAFFS_ADDED]: { handle: handleStaffsAddedEvent },
  [WebsocketEvents.STAFFS_REMOVED]: changes(handleStaffsRemovedEvent),
  [WebsocketEvents.STAFF_UPDATED]: inCurrentEnterprise(handleStaffFieldUpdatedEvent),
};
