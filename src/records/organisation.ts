import type { Id, Ms } from "./common";

/** The paths are relative to `ImagePrefix`, without a leading "/". */
export interface Image {
  id: Id;
  small: string;
  large: string;
}

export interface User {
  // Sent by GET /users and by a sign-in with an external account (POST /oauth/…/userinfo).
  id: Id; // "" if the external account is not linked to a user
  phone: string;
  locale: string; // "zh-CN", "en", …; "" for the default locale
  create_at: Ms;
  update_at: Ms;
  terms_of_service_id?: string;
  terms_of_service_create_at?: Ms;
  props: {
    last_enterprise_id: Id | "";
    guide_categories: string[];
    guide_pushes: Record<string, Ms>;
    latest_guide_version?: string;
    channel_display_finished?: string;
    roles?: string;
    platformType?: string;
    user_openid_id?: string; // id of the external account, only if it is not linked to a user
  };
}

export interface EnterpriseInfo {
  id: Id;
  no: string; // shown as the company id
  full_name: string;
  short_name: string;
  logo: Image; // always present; `small` defaults to "images/formal/default/enterprise/small.png"
  creator_id: Id;
  create_at: Ms;
  update_at: Ms;
  phone: string | null;
  domain: string | null;
  address: string | null;
  area_code: string; // the 6-digit code of the lowest level, or ""
  area_list: { code: string; name: string }[]; // area, city, province: lowest level first; [] if unset
  industry_code?: string;
  industry_name?: string;
  props: { permissions: Record<string, unknown> };
}
export interface EnterpriseSummary {
  staff_count: number;
}

export interface StaffView {
  // Every record has ALL keys; unset values are "", 0 or {}. The client ignores a record that has fewer keys than
  // the one it has stored.
  id: number;
  staff_id?: number; // equal to id, if present
  user_id: Id;
  enterprise_id: Id;
  name: string;
  nickname: string;
  avatar: Image;
  avatar_manual: boolean;
  sex: "Male" | "Female";
  phone: string;
  email: string;
  land_line: string;
  no: string;
  join_at: Ms;
  duty: string;
  props: Record<string, string | number>; // values of custom fields by field id
  role: "Admin" | "Member";
  delete_at: Ms | 0; // > 0 if the member has left; the service still returns the record
}
export type Person = Pick<StaffView, "user_id" | "name" | "nickname" | "avatar">; // in posts and search results

export interface DepartmentView {
  id: number;
  enterprise_id: Id;
  parent_id: number; // 0 for the root department
  name: string;
  leaf: boolean;
  roles_map: { Manager?: Id; Hrg?: Id }; // a role that nobody has is absent
  member_ids: Id[]; // in display order, without the manager
  children?: DepartmentView[]; // only in trees
}

export interface Invite {
  id: Id; // may be missing in lists and events
  invite_id: Id; // the same id; may be missing in invitations that are requested by their ids
  enterprise_id: Id;
  enterprise_name: string;
  enterprise_logo?: Image | null; // only if the company has one
  user_id?: Id; // the invitee's user id, if the phone number belongs to an account
  status: "Init" | "Accepted" | "Rejected" | "Cancelled"; // the client only checks for "Init", which means open
  props: { username: string; phone: string };
  create_at: Ms;
}
export interface InviteLink {
  id: number;
  code: string; // "/invite/" and a random text. The link is SiteURL + code
  expired_at: Ms;
}

export interface Industry {
  code: string;
  name: string;
}
export interface Feedback {
  id: number;
  type: "Issue" | "Suggest" | "Cancel";
  title: string;
  description: string;
  attachment_ids: number[];
  create_at: Ms;
}
