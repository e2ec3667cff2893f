/** Invitations, the invitation link, and people whom an administrator adds. */
import { z } from "zod";

import { checkDepartments, rootOf, setDepartments } from "./departments";
import { addStaff, checkStaffValues, staffValues } from "./enterprises";
import type { Id } from "../../../src/records/common";
import type { Invite, InviteLink } from "../../../src/records/organisation";
import { assertAdmin, assertStaff } from "../../core/access";
import type { InitialStaffValues } from "../../core/data";
import { accountByPhone, companyChat, data, newId, nextNumber, secret, staffsOf } from "../../core/data";
import { fail, route } from "../../core/http";
import { emit } from "../../core/hub";
import { assistantPost } from "../../core/posts";
import { ids } from "../../core/shapes";
import { announceChannel } from "../messaging/channels";

export function createInvite(
  enterpriseId: Id,
  username: string,
  phone: string,
  start: InitialStaffValues = {},
  id = newId(),
): Invite {
  const { short_name, logo } = data.enterprises.get(enterpriseId)!;
  const invite: Invite = {
    id,
    invite_id: id,
    enterprise_id: enterpriseId,
    enterprise_name: short_name,
    enterprise_logo: logo,
    user_id: accountByPhone(phone)?.user.id,
    status: "Init",
    props: { username, phone },
    create_at: Date.now(),
  };
  data.invites.set(id, invite);
  data.initialStaffValues.set(id, start);
  return invite;
}

const staffIds = (enterpriseId: Id) => staffsOf(enterpriseId).map((s) => s.user_id);

const inviteeOf = ({ user_id }: Invite) => (user_id ? [user_id] : []);

/** Notifies the invited person by SMS and, if the person has an account, in the app. */
function notifyInvitee(invite: Invite): void {
  const { enterprise_id, enterprise_name, props } = invite;
  emit("invite_deal", { to: inviteeOf(invite), enterprise_id }, { invite });
  console.log(`SMS to ${props.phone}: ${enterprise_name}邀请您加入团队，请用此手机号登录并确认。`);
}

const inviteProps = (invites: Invite[]) =>
  invites.map(({ id, user_id, props: { username } }) => ({
    invite_id: id,
    user_id,
    username,
    invite_name: username,
  }));

const openInvites = (test: (invite: Invite) => boolean) =>
  [...data.invites.values()].filter((invite) => invite.status === "Init" && test(invite));

// --- The invited person ---

route("GET /invites", ({ userId }) => {
  const phone = data.accounts.get(userId)?.user.phone;
  return openInvites((invite) => invite.props.phone === phone);
});

function answerInvite(userId: Id, id: string, status: "Accepted" | "Rejected"): Invite {
  const invite = data.invites.get(id) ?? fail(404, "not_found");
  if (invite.props.phone !== data.accounts.get(userId)?.user.phone) fail(403, "invalid_authority");
  if (invite.status !== "Init") fail(409, "is_replied");
  return Object.assign(invite, { status, user_id: userId });
}

route("PUT /invites/:id/rejected", ({ userId, params }) => {
  const { id, enterprise_id } = answerInvite(userId, params.id, "Rejected");
  emit("invite_reject", { to: [userId, ...staffIds(enterprise_id)], enterprise_id }, { invite_id: id });
});

route("PUT /invites/:id/accepted", ({ userId, params }) => {
  const invite = answerInvite(userId, params.id, "Accepted");
  const { enterprise_id } = invite;
  // Sent before the user joins: afterwards, it would no longer go to the queues of the user's other enterprises, which
  // the user's other devices still read.
  emit(
    "invite_accept",
    { to: [userId, ...staffIds(enterprise_id)], enterprise_id },
    { invite_id: invite.id },
  );
  const { departments = [], ...values } = data.initialStaffValues.get(invite.id) ?? {};
  addStaff(enterprise_id, userId, { name: invite.props.username, ...values });
  // Some departments may have been deleted since the invitation.
  const existing = departments.filter((d) => data.departments.has(d.department_id));
  const joined = setDepartments(
    enterprise_id,
    userId,
    existing.length ? existing : [{ department_id: rootOf(enterprise_id).id, role: "Member" }],
  ).increased_departments;

  const target = { to: staffIds(enterprise_id), enterprise_id };
  emit("staffs_added", target, {
    user_ids: [userId],
    influenced_department_ids: joined.map((d) => d.id),
    influenced_parent_department_ids: joined.map((d) => d.parent_id).filter(Boolean),
  });
  const chat = companyChat(enterprise_id);
  if (chat) announceChannel(chat);
  assistantPost(enterprise_id, "custom_invite_accept", { invite: inviteProps([invite]) });
});

// --- The inviting enterprise ---

interface Invitee {
  username: string;
  phone: string;
  start?: InitialStaffValues;
}

/** Invites a person. If there is an open invitation to the same enterprise, it gets the new name and values instead. */
function upsertInvite(enterpriseId: Id, { username, phone, start }: Invitee): Invite {
  const [openInvite] = openInvites((one) => one.enterprise_id === enterpriseId && one.props.phone === phone);
  if (!openInvite) return createInvite(enterpriseId, username, phone, start);
  if (start) data.initialStaffValues.set(openInvite.id, start);
  return Object.assign(openInvite, { props: { username, phone } });
}

const hasStaff = (enterpriseId: Id, phone: string) => staffsOf(enterpriseId).some((s) => s.phone === phone);

function invite(userId: Id, enterpriseId: Id, people: Invitee[]) {
  assertStaff(enterpriseId, userId);
  for (const { phone } of people) {
    if (!/^1\d{10}$/.test(phone)) fail(400, "invalid_phone");
    if (hasStaff(enterpriseId, phone)) fail(409, "existed_staff");
  }
  const invites = people.map((person) => upsertInvite(enterpriseId, person));
  invites.forEach(notifyInvitee);
  emit(
    "invite_success",
    { to: staffIds(enterpriseId), enterprise_id: enterpriseId },
    { invitee_invite_ids: invites.map((i) => i.id) },
  );
  assistantPost(enterpriseId, "custom_invite_success", { user_id: userId, invite: inviteProps(invites) });
  return {};
}

const invitee = z.object({ username: z.string(), phone: z.string() });

route("POST /enterprises/:e/invites", ({ userId, params, body }) =>
  invite(userId, params.e, body(z.array(invitee))),
);

route("POST /enterprises/:e/invite", ({ userId, params, body }) => {
  assertAdmin(params.e, userId);
  const newStaff = staffValues.extend({ ...invitee.shape, avatar_id: z.string().optional() });
  const { username, phone, avatar_id, ...values } = body(newStaff);
  checkStaffValues({ username, ...values });
  checkDepartments(params.e, values.departments);
  const avatar = avatar_id ? (data.images.get(avatar_id) ?? fail(400, "invalid_avatar_id")) : undefined;
  return invite(userId, params.e, [{ username, phone, start: { ...values, avatar } }]);
});

route("GET /enterprises/:e/invites", ({ userId, params }) => {
  assertStaff(params.e, userId);
  return openInvites((one) => one.enterprise_id === params.e);
});

route("POST /enterprises/:e/invites/ids", ({ userId, params, body }) => {
  assertStaff(params.e, userId);
  return body(ids).flatMap((id) => {
    const found = data.invites.get(id);
    return found?.enterprise_id === params.e ? [found] : [];
  });
});

route("DELETE /enterprises/:e/invites", ({ userId, params, body }) => {
  assertStaff(params.e, userId);
  const inviteIds = body(ids);
  const cancelled = openInvites((one) => one.enterprise_id === params.e && inviteIds.includes(one.id));
  for (const one of cancelled) {
    one.status = "Cancelled";
    emit("invite_cancel", { to: inviteeOf(one), enterprise_id: params.e }, { invite_id: one.id });
  }
  if (cancelled.length) {
    assistantPost(params.e, "custom_invite_cancel", { user_id: userId, invite: inviteProps(cancelled) });
  }
});

route("GET /invites/:id/resend", ({ userId, params }) => {
  const found = data.invites.get(params.id) ?? fail(404, "not_found");
  assertStaff(found.enterprise_id, userId);
  notifyInvitee(found);
});

// --- The invitation link ---

function newLink(enterpriseId: Id): InviteLink {
  const link = {
    id: nextNumber("links"),
    code: `/invite/${secret().slice(0, 12)}`,
    expired_at: Date.now() + 7 * 24 * 3600_000,
  };
  data.inviteLinks.set(enterpriseId, link);
  return link;
}

/** The enterprise whose current link has this code. */
export const linkedEnterprise = (code: string) =>
  data.enterprises.get([...data.inviteLinks].find(([, link]) => link.code.endsWith(`/${code}`))?.[0] ?? "");

/**
 * Invites a person who has opened the link, and who then accepts in the app with the same phone number. Returns false
 * if the person already works there.
 */
export function inviteByLink(enterpriseId: Id, person: Invitee): boolean {
  if (hasStaff(enterpriseId, person.phone)) return false;
  const found = upsertInvite(enterpriseId, person);
  emit("invite_deal", { to: inviteeOf(found), enterprise_id: enterpriseId }, { invite: found });
  return true;
}

route("GET /enterprises/:e/invite", ({ userId, params }) => {
  assertStaff(params.e, userId);
  return data.inviteLinks.get(params.e) ?? newLink(params.e);
});

route("GET /enterprises/:e/invites/:id/refresh", ({ userId, params }) => {
  assertStaff(params.e, userId);
  if (data.inviteLinks.get(params.e)?.id !== Number(params.id)) fail(404, "not_found");
  return newLink(params.e);
});
