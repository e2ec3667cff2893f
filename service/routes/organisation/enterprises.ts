/** Enterprises, their staff, roles and field definitions. */
import { areaList } from "@vant/area-data";
import { z } from "zod";

import {
  checkDepartments,
  createDepartment,
  leaveDepartments,
  noDepartmentChange,
  rootOf,
  setDepartments,
} from "./departments";
import { DefaultUserId } from "../../../src/constants/general";
import type { Id } from "../../../src/records/common";
import type { EnterpriseInfo, Image, StaffView } from "../../../src/records/organisation";
import { assertAdmin, assertStaff, isAdmin } from "../../core/access";
import {
  companyChat,
  data,
  enterprisesOf,
  isStaff,
  memberKey,
  newId,
  nextNumber,
  personOf,
  staffOf,
  staffsOf,
  tick,
} from "../../core/data";
import { fail, route } from "../../core/http";
import { emit } from "../../core/hub";
import { assistantPicture, avatarFor, defaultLogo } from "../../core/pictures";
import { assistantPost } from "../../core/posts";
import { ids, numbers, time } from "../../core/shapes";
import { announceChannel, createChannel, setMembers } from "../messaging/channels";
import { removeFromWork } from "../messaging/members";
import { industryName } from "../system/resources";
import { basicDefinitions } from "../work/definitions";
import { withdrawSendings } from "../work/notices";

// --- Enterprises ---

const text = z.string();
const enterpriseValues = z
  .object({
    full_name: text,
    short_name: text,
    phone: text.nullable(),
    domain: text.nullable(),
    address: text.nullable(),
    area_code: text,
    industry_code: text,
    logo_id: text,
  })
  .partial();
type EnterpriseValues = z.infer<typeof enterpriseValues>;

/** The area and the larger ones that contain it, the smallest first. */
function areaPathOf(code: string): EnterpriseInfo["area_list"] {
  const { county_list, city_list, province_list } = areaList;
  const levels: [string, string | undefined][] = [
    [code, county_list[code]],
    [`${code.slice(0, 4)}00`, city_list[`${code.slice(0, 4)}00`]],
    [`${code.slice(0, 2)}0000`, province_list[`${code.slice(0, 2)}0000`]],
  ];
  return levels.flatMap(([areaCode, name]) => (name ? [{ code: areaCode, name }] : []));
}

function changeEnterprise(enterprise: EnterpriseInfo, values: EnterpriseValues): void {
  for (const key of ["full_name", "short_name"] as const) {
    const name = values[key];
    if (name === undefined) continue;
    if (!name.trim()) fail(400, "invalid_params");
    const taken = [...data.enterprises.values()].some((e) => e !== enterprise && e[key] === name);
    if (taken) fail(409, `duplicate_${key}`);
  }
  const { logo_id, ...rest } = values;
  const logo = logo_id ? (data.images.get(logo_id) ?? fail(400, "invalid_params")) : enterprise.logo;
  Object.assign(enterprise, rest);
  if (values.area_code !== undefined) enterprise.area_list = areaPathOf(values.area_code);
  if (values.industry_code !== undefined) enterprise.industry_name = industryName(values.industry_code);
  Object.assign(enterprise, { logo, update_at: tick() });
}

/** Creates an enterprise with its definitions, root department and chat. Call `addStaff` to add the creator. */
export function createEnterprise(
  creatorId: Id,
  values: EnterpriseValues,
  id = newId(),
  chatId = newId(),
): EnterpriseInfo {
  const now = tick();
  const enterprise: EnterpriseInfo = {
    id,
    no: String(100_000 + nextNumber("enterprises")),
    full_name: "",
    short_name: "",
    logo: defaultLogo(),
    creator_id: creatorId,
    create_at: now,
    update_at: now,
    phone: null,
    domain: null,
    address: null,
    area_code: "",
    area_list: [],
    props: { permissions: {} },
  };
  changeEnterprise(enterprise, values);
  data.enterprises.set(id, enterprise);
  data.metas.push(...basicDefinitions(id));
  createDepartment({ enterprise_id: id, name: enterprise.short_name, parent_id: 0, member_ids: [creatorId] });
  createChannel({ id: chatId, enterprise_id: id, type: "Default", name: enterprise.short_name });
  return enterprise;
}

route("GET /enterprises", ({ userId }) => enterprisesOf(userId));

route("POST /enterprises", ({ userId, body }) => {
  const creatorFields = { name: text.optional(), nickname: text.optional() };
  const { name, nickname, ...rest } = body(enterpriseValues.extend(creatorFields));
  if (!rest.full_name || !rest.short_name) fail(400, "invalid_params");
  const enterprise = createEnterprise(userId, rest);
  addStaff(enterprise.id, userId, { name, nickname, role: "Admin" });
  // A chat without a post would not show in the message tab.
  assistantPost(enterprise.id, "custom_promotion", {
    sub_type: "guide",
    description: "公司已创建。下一步可以${name}，一起开始协作。",
    name: "邀请同事",
    action: "inviteMember",
    batch_no: "welcome",
  });
  return enterprise;
});

route("GET /enterprises/:e", ({ userId, params }) => {
  assertStaff(params.e, userId);
  return data.enterprises.get(params.e);
});

route("GET /enterprises/:e/summary", ({ userId, params }) => {
  assertStaff(params.e, userId);
  return { staff_count: staffsOf(params.e).length };
});

/** Renames the company's chat and root department. They have its short name, and users can't rename them. */
function renameWithCompany({ id: enterprise_id, short_name: name }: EnterpriseInfo, to: Id[]): void {
  const [root, chat] = [rootOf(enterprise_id), companyChat(enterprise_id)];
  root.name = name;
  emit("department_updated", { to, enterprise_id }, { department: root });
  if (!chat) return;
  chat.name = name;
  announceChannel(chat);
}

for (const scope of ["single", "full"]) {
  route(`PUT /enterprises/:e/${scope}`, ({ userId, params, body }) => {
    assertAdmin(params.e, userId);
    const enterprise = data.enterprises.get(params.e)!;
    const { short_name: former } = enterprise;
    changeEnterprise(enterprise, body(enterpriseValues));
    const to = staffsOf(params.e).map((s) => s.user_id);
    if (enterprise.short_name !== former) renameWithCompany(enterprise, to);
    emit("enterprise_updated", { to, enterprise_id: params.e, user_id: userId }, { enterprise });
  });
}

const templateRights = ["page-use", "page-admin", "data-add", "data-modify", "data-delete"];
const adminTokens = [...templateRights.map((r) => `task-template-${r}`), "task-overview-team-data-tasks"];

/** The features that the person may use. By default, administrators may use all of them. */
export function tokensOf(enterpriseId: Id, userId: Id): string[] {
  const ownTokens = data.authorizations.get(memberKey(enterpriseId, userId));
  return ownTokens ?? (isAdmin(enterpriseId, userId) ? adminTokens : []);
}

/** Everybody is an administrator or a member, and may have further roles. */
export const rolesOf = (enterpriseId: Id, userId: Id): string[] => [
  staffOf(enterpriseId, userId)!.role,
  ...(data.roles.get(memberKey(enterpriseId, userId)) ?? []),
];

export function setRoles(enterpriseId: Id, userId: Id, roles: string[]): void {
  staffOf(enterpriseId, userId)!.role = roles.includes("Admin") ? "Admin" : "Member";
  const otherRoles = roles.filter((role) => role !== "Admin" && role !== "Member");
  data.roles.set(memberKey(enterpriseId, userId), otherRoles);
}

route("GET /enterprises/:e/user/roles", ({ userId, params }) => {
  assertStaff(params.e, userId);
  return rolesOf(params.e, userId).map((name) => ({ name }));
});

route("GET /enterprises/:e/authorizations/Task", ({ userId, params }) => {
  assertStaff(params.e, userId);
  return tokensOf(params.e, userId);
});

route("GET /enterprises/:e/data_metas/collaboration/:flag", ({ userId, params }) => {
  assertStaff(params.e, userId);
  return data.metas.filter((m) => m.enterprise_id === params.e && m.application === "Collaboration");
});

route("GET /enterprises/:e/data_metas/organization/staffs/staff", ({ userId, params }) => {
  assertStaff(params.e, userId);
  return data.metas.find((m) => m.enterprise_id === params.e && m.module === "Staffs");
});

// --- Staff ---

/** Creates a complete record, because clients discard a record that has fewer keys than the one they hold. */
function staffRecord(id: number, enterprise_id: Id, user_id: Id, values: Partial<StaffView>): StaffView {
  const { phone = "" } = data.accounts.get(user_id)?.user ?? {};
  const name = values.name || `用户${phone.slice(-4)}`;
  return {
    id,
    staff_id: id,
    user_id,
    enterprise_id,
    name,
    nickname: values.nickname ?? "",
    avatar: values.avatar ?? avatarFor(name),
    avatar_manual: Boolean(values.avatar),
    sex: values.sex ?? "Male",
    phone,
    email: values.email ?? "",
    land_line: values.land_line ?? "",
    no: values.no ?? "",
    join_at: values.join_at || Date.now(),
    duty: values.duty ?? "",
    props: values.props ?? {},
    role: values.role ?? "Member",
    delete_at: 0,
  };
}

/** Makes the user a member, or a member again. */
export function addStaff(enterpriseId: Id, userId: Id, values: Partial<StaffView> = {}): StaffView {
  const id = staffOf(enterpriseId, userId)?.id ?? nextNumber("staffs");
  const staff = staffRecord(id, enterpriseId, userId, values);
  data.staffs.set(memberKey(enterpriseId, userId), staff);
  const chat = companyChat(enterpriseId);
  if (chat) setMembers(chat, [...chat.member_ids, userId]);
  return staff;
}

/** Refuses a change that would leave an enterprise with people but without an administrator. */
export function assertNotFinalAdmin(enterpriseId: Id, leaverIds: Id[]): void {
  const rest = staffsOf(enterpriseId).filter((s) => !leaverIds.includes(s.user_id));
  if (rest.length && !rest.some((s) => s.role === "Admin")) fail(400, "invalid_final_admin");
}

/** Ends memberships. The people keep their accounts, and their staff records stay, marked as deleted. */
export function removeStaffs(enterpriseId: Id, leaverIds: Id[], extra: { account_cancel?: true } = {}): void {
  const leftDepartments: Record<Id, number[]> = {};
  for (const userId of leaverIds) {
    const staff = staffOf(enterpriseId, userId) ?? fail(400, "invalid_params");
    leftDepartments[userId] = leaveDepartments(enterpriseId, userId);
    staff.delete_at = tick();
    withdrawSendings((notice, receiver) => notice.enterprise_id === enterpriseId && receiver === userId);
    for (const channel of data.channels.values()) {
      if (channel.enterprise_id === enterpriseId && channel.member_ids.includes(userId)) {
        setMembers(
          channel,
          channel.member_ids.filter((id) => id !== userId),
        );
        announceChannel(channel);
      }
    }
    const props = data.accounts.get(userId)?.user.props;
    if (props?.last_enterprise_id === enterpriseId)
      props.last_enterprise_id = enterprisesOf(userId)[0]?.id ?? "";
    emit("staffs_removed", { to: [userId], enterprise_id: enterpriseId }, { user_id: userId, ...extra });
  }
  const to = staffsOf(enterpriseId).map((s) => s.user_id);
  emit("staffs_removed", { to, enterprise_id: enterpriseId }, { user_ids: leftDepartments });
  if (!extra.account_cancel) return;
  for (const userId of leaverIds) {
    assistantPost(enterpriseId, "custom_staffs_removed", { staff: personOf(enterpriseId, userId) });
  }
}

/** The staff record of the assistant, which belongs to no enterprise but is found in each of them. */
function assistantStaff(enterpriseId: Id): StaffView {
  const avatar = assistantPicture();
  return staffRecord(0, enterpriseId, DefaultUserId, { name: "Kobi", avatar });
}

route("POST /enterprises/:e/staffs/list", ({ userId, params, body }) => {
  assertStaff(params.e, userId);
  return body(ids).flatMap((id) => {
    const staff = id === DefaultUserId ? assistantStaff(params.e) : staffOf(params.e, id);
    return staff ?? [];
  });
});

route("GET /enterprises/:e/staffs/admins", ({ userId, params }) => {
  assertStaff(params.e, userId);
  return staffsOf(params.e).filter((s) => s.role === "Admin");
});

/** What the forms of a member's record send. */
export const staffValues = z
  .object({
    username: text,
    nickname: text,
    sex: z.enum(["Male", "Female"]),
    email: text,
    land_line: text,
    no: text,
    duty: text,
    join_at: time,
    props: z.record(text, z.union([text, z.number()])),
    departments: z.array(z.object({ department_id: z.int(), role: text })),
  })
  .partial();

const hasLength = (min: number, max: number) => (value: string) =>
  value.trim().length >= min && value.length <= max;

/** Checks the new values of a staff record. The key is also the end of the error id. */
const staffRules = {
  username: hasLength(2, 32),
  nickname: (value: string) => value === "" || hasLength(2, 32)(value),
  email: (value: string) => value === "" || /^\S+@\S+\.\S+$/.test(value),
  land_line: hasLength(0, 32),
  no: hasLength(0, 8),
  duty: (value: string) => value === "" || hasLength(2, 32)(value),
};
const ownFields = ["username", "nickname", "sex", "email", "land_line"];

export function checkStaffValues(values: z.infer<typeof staffValues>): void {
  for (const key of Object.keys(staffRules) as (keyof typeof staffRules)[]) {
    const value = values[key];
    if (value !== undefined && !staffRules[key](value)) fail(400, `invalid_${key}`);
  }
}

function staffById(id: string): StaffView {
  return [...data.staffs.values()].find((s) => s.id === Number(id)) ?? fail(404, "not_found");
}

function announceStaff(staff: StaffView, changed: object, departments: object = noDepartmentChange): void {
  const to = staffsOf(staff.enterprise_id).map((s) => s.user_id);
  const target = { to, enterprise_id: staff.enterprise_id, user_id: staff.user_id };
  emit("staff_updated", target, { staff: { user_id: staff.user_id, ...changed }, ...departments });
}

for (const scope of ["single", "full"]) {
  route(`PUT /enterprises/:e/staffs/:id/${scope}`, ({ userId, params, body }) => {
    assertStaff(params.e, userId);
    const staff = staffById(params.id);
    const values = body(staffValues);
    const isOwnChange =
      staff.user_id === userId && Object.keys(values).every((key) => ownFields.includes(key));
    if (!isOwnChange) assertAdmin(params.e, userId);
    if (staff.enterprise_id !== params.e) fail(403, "invalid_authority");
    if (staff.delete_at) fail(404, "not_found");
    checkStaffValues(values);
    checkDepartments(params.e, values.departments);

    const { username, departments, ...rest } = values;
    const changed: Partial<StaffView> = rest;
    if (username) {
      changed.name = username;
      if (!staff.avatar_manual) changed.avatar = avatarFor(username);
    }
    Object.assign(staff, changed);
    announceStaff(staff, changed, departments && setDepartments(params.e, staff.user_id, departments));
  });
}

route("POST /enterprises/:e/staffs/dismiss", ({ userId, params, body }) => {
  assertAdmin(params.e, userId);
  const { user_ids, inheritor_ids } = body(
    z.object({ user_ids: ids, inheritor_ids: z.array(text.nullable()).nullable() }),
  );
  const successorIds = inheritor_ids ?? [];
  const isColleague = (id: Id) => isStaff(params.e, id);
  if (
    !user_ids.every(isColleague) ||
    successorIds.some((id) => id && (!isColleague(id) || user_ids.includes(id)))
  )
    fail(400, "invalid_params");
  assertNotFinalAdmin(params.e, user_ids);
  user_ids.forEach((id, i) => removeFromWork(params.e, userId, id, successorIds[i] ?? undefined));
  removeStaffs(params.e, user_ids);
});

route("PUT /staffs/:id/avatar/:image", ({ userId, params, body }) => {
  const staff = staffById(params.id);
  if (staff.user_id !== userId) assertAdmin(staff.enterprise_id, userId);
  const avatar = data.images.get(params.image) ?? fail(400, "invalid_avatar_id");
  const { avatar_manual = true } = body(z.object({ avatar_manual: z.boolean().optional() }).optional()) ?? {};
  Object.assign(staff, { avatar, avatar_manual });
  announceStaff(staff, { avatar, avatar_manual });
});

route("GET /staffs/:id/avatar/default", ({ userId, params }): Image => {
  const { enterprise_id, name } = staffById(params.id);
  assertStaff(enterprise_id, userId);
  return avatarFor(name);
});

// --- Feedback ---

route("POST /enterprises/:e/feedback", ({ userId, params, body }) => {
  assertStaff(params.e, userId);
  const sent = body(
    z.object({
      type: z.enum(["Issue", "Suggest", "Cancel"]),
      title: text,
      description: text,
      attachment_ids: numbers.default([]),
    }),
  );
  const feedback = { id: nextNumber("feedbacks"), ...sent, create_at: Date.now() };
  data.feedbacks.push(feedback);
  assistantPost(params.e, "custom_feedback", { title: sent.title }, [userId]);
  return feedback;
});
