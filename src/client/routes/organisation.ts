import type { Id, Ms } from "@/records/common";
import type {
  DepartmentView,
  EnterpriseInfo,
  EnterpriseSummary,
  Image,
  Invite,
  InviteLink,
  StaffView,
} from "@/records/organisation";

import { path } from "../path";
import type { StatusReply } from "../requests";
import { del, get, getList, post, postForList, put } from "../requests";

type Departments = Record<string, DepartmentView | undefined>;

export interface DepartmentBody {
  enterprise_id: Id;
  name: string;
  parent_id: number;
  manager_id?: Id;
  hrg_id?: Id;
  /** When a department is changed, these people are added to its members. */
  member_ids: Id[];
}

/** Department 0 is the root. */
export const DepartmentClient = {
  getDepartmentsByRole: (enterpriseId: Id, role: string) =>
    getList<DepartmentView>(path`/enterprises/${enterpriseId}/departments/${role}`),
  loadStaffsInDepartment: (departmentId: number, beforeId: number, count = 50) =>
    getList<StaffView>(path`/departments/${departmentId}/staffs/${beforeId}/before/${count}`),
  getDepartment: (enterpriseId: Id, departmentId = 0) =>
    get<DepartmentView>(path`/enterprises/${enterpriseId}/departments/${departmentId}`),
  getDepartmentTree: (enterpriseId: Id, departmentId = 0) =>
    get<DepartmentView>(path`/enterprises/${enterpriseId}/departments/${departmentId}/tree`),
  getDepartmentChildren: (enterpriseId: Id, departmentId: number) =>
    get<Departments>(path`/enterprises/${enterpriseId}/departments/${departmentId}/children`),
  /** Loads the given departments and all departments above them. */
  getDepartmentFullPaths: (enterpriseId: Id, departmentIds: number[]) =>
    post<Departments>(path`/enterprises/${enterpriseId}/departments/full_paths`, departmentIds),
  getStaffDepartmentFullPaths: (enterpriseId: Id, userId: Id) =>
    get<{ departments?: Departments | null; department_ids?: number[] | null; main_department_id?: number }>(
      path`/enterprises/${enterpriseId}/staffs/${userId}/departments/full_paths`,
    ),
  addDepartment: (department: DepartmentBody) => post<DepartmentView>("/departments", department),
  checkDepartmentExisted: (name: string, parentId: number) =>
    post<{ existed: boolean }>(path`/departments/${parentId}/existed`, { name }),
  modifyDepartment: (changes: Partial<DepartmentBody>, departmentId: number, mode = "") =>
    put<DepartmentView>(path`/departments/${departmentId}` + (mode && path`/${mode}`), changes),
  deleteDepartment: (departmentId: number) => del<StatusReply>(path`/departments/${departmentId}`),
  setDepartmentManager: (departmentId: number, body: object) =>
    put<StatusReply>(path`/departments/${departmentId}/role`, body),
  moveDepartmentMembers: (fromDepartmentId: number, toDepartmentId: number, userIds: Id[]) =>
    post<StatusReply>(path`/departments/members/${fromDepartmentId}/target/${toDepartmentId}`, userIds),
  addDepartmentHRG: (enterpriseId: Id, departmentId: number, userId: Id) =>
    post<StatusReply>(path`/enterprises/${enterpriseId}/departments/${departmentId}/members/${userId}/hrg`),
  removeDepartmentHRG: (enterpriseId: Id, departmentId: number, userId: Id) =>
    del<StatusReply>(path`/enterprises/${enterpriseId}/departments/${departmentId}/members/${userId}/hrg`),
  addMainDepartment: (enterpriseId: Id, departmentId: number, userId: Id) =>
    post<StatusReply>(path`/enterprises/${enterpriseId}/departments/${departmentId}/members/${userId}/main`),
  removeMainDepartment: (enterpriseId: Id, departmentId: number, userId: Id) =>
    del<StatusReply>(path`/enterprises/${enterpriseId}/departments/${departmentId}/members/${userId}/main`),
};

export interface EnterpriseBody {
  full_name: string;
  short_name: string;
  name?: string;
  nickname?: string;
  phone?: string | null;
  domain?: string | null;
  logo_id?: Id;
  industry_code?: string;
  area_code?: string;
  address?: string | null;
}

export const EnterpriseClient = {
  getEnterprisesByUserId: () => getList<EnterpriseInfo>("/enterprises"),
  createEnterprise: (enterprise: EnterpriseBody) => post<EnterpriseInfo>("/enterprises", enterprise),
  getEnterpriseById: (enterpriseId: Id) => get<EnterpriseInfo>(path`/enterprises/${enterpriseId}`),
  loadEnterpriseSummary: (enterpriseId: Id) =>
    get<EnterpriseSummary>(path`/enterprises/${enterpriseId}/summary`),
  cancelEnterprise: (enterpriseId: Id, verifyCode: string) =>
    post<StatusReply>(path`/enterprises/${enterpriseId}/to_remove`, { verify_code: verifyCode }),
  preventCancelEnterprise: (enterpriseId: Id) =>
    post<StatusReply>(path`/enterprises/${enterpriseId}/undo_remove`),
  syncEnterpriseRoles: (enterpriseId: Id) =>
    post<StatusReply>(path`/enterprises/${enterpriseId}/roles/immediate`),
  modifyEnterprise: (changes: Partial<EnterpriseBody>, enterpriseId: Id, mode: "single" | "full") =>
    put<StatusReply>(path`/enterprises/${enterpriseId}/${mode}`, changes),
  updateLastEnterprise: (enterpriseId: Id) => put<StatusReply>(path`/users/last_enterprise/${enterpriseId}`),
  getEnterpriseAdmins: (enterpriseId: Id) =>
    getList<StaffView>(path`/enterprises/${enterpriseId}/staffs/admins`),
  loadEnterpriseDingtalkInfo: (enterpriseId: Id) =>
    get<Record<string, unknown>>(path`/enterprises/${enterpriseId}/dingtalk/info`),
};

export interface StaffBody {
  username: string;
  sex: StaffView["sex"];
  avatar_id?: Id;
  nickname?: string;
  phone?: string;
  land_line?: string;
  email?: string;
  join_at?: Ms;
  departments?: { department_id: number; role: string }[];
  duty?: string;
  no?: string;
  props?: StaffView["props"];
}

export const StaffClient = {
  createSingleStaff: (enterpriseId: Id, staff: StaffBody) =>
    post<{ fails?: unknown } | null>(path`/enterprises/${enterpriseId}/invite`, staff),
  modifySingleStaff: (enterpriseId: Id, staffId: number, changes: Partial<StaffBody>, full = true) =>
    put<StatusReply>(
      path`/enterprises/${enterpriseId}/staffs/${staffId}/${full ? "full" : "single"}`,
      changes,
    ),
  /** `inheritor_ids` contains, for each person who leaves, the person who takes over the work. */
  dismissStaffs: (enterpriseId: Id, dismissal: { user_ids: Id[]; inheritor_ids: (Id | null)[] | null }) =>
    post<StatusReply>(path`/enterprises/${enterpriseId}/staffs/dismiss`, dismissal),
  batchImportStaffs: (enterpriseId: Id, body: object) =>
    post<unknown>(path`/enterprises/${enterpriseId}/staffs/batch`, body),
  loadStaffViews: (enterpriseId: Id, userIds: Id[]) =>
    postForList<StaffView>(path`/enterprises/${enterpriseId}/staffs/list`, userIds),
  autoCompleteUsers: (first: string, afterKey: string, body: object) =>
    postForList<StaffView>(path`/staffs/${first}/after/${afterKey}`, body),
  /** `manual` is false when the default picture is restored. */
  updateCurrentStaffAvatar: (staffId: number, imageId: Id, manual: boolean) =>
    put<StatusReply>(path`/staffs/${staffId}/avatar/${imageId}`, { avatar_manual: manual }),
  getDefaultAvatar: (staffId: number) => get<Image>(path`/staffs/${staffId}/avatar/default`),
};

export const InviteClient = {
  batchInvite: (enterpriseId: Id, invitees: { username: string; phone: string }[]) =>
    post<{ fails?: unknown }>(path`/enterprises/${enterpriseId}/invites`, invitees),
  /** Loads the invitations of the signed-in user. */
  getInviteList: () => getList<Invite>("/invites"),
  dealInvite: (inviteId: Id, decision: "accepted" | "rejected") =>
    put<StatusReply>(path`/invites/${inviteId}/${decision}`),
  cancelInvite: (enterpriseId: Id, inviteIds: Id[]) =>
    del<StatusReply>(path`/enterprises/${enterpriseId}/invites`, inviteIds),
  resendInvite: (inviteId: Id) => get<StatusReply>(path`/invites/${inviteId}/resend`),
  getInviteLink: (enterpriseId: Id) => get<InviteLink>(path`/enterprises/${enterpriseId}/invite`),
  /** Replaces the link: the old one stops working. */
  getNewInviteLink: (enterpriseId: Id, linkId: number) =>
    get<InviteLink>(path`/enterprises/${enterpriseId}/invites/${linkId}/refresh`),
  getInviteInfo: (inviteId: Id) => get<Invite>(path`/invites/${inviteId}`),
  getInviteByIds: (enterpriseId: Id, inviteIds: Id[]) =>
    postForList<Invite>(path`/enterprises/${enterpriseId}/invites/ids`, inviteIds),
  loadEnterpriseInvites: (enterpriseId: Id) => getList<Invite>(path`/enterprises/${enterpriseId}/invites`),
  updateAddEnterpriseInStaff: (phone: string, inviteId: Id) =>
    post<StatusReply>(path`/invites/${inviteId}`, { phone }),
};
