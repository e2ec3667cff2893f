import type { Id, Ms } from "./common";

export interface Image {
  id: Id;
  small: string;
  large: string;
} // paths below ImagePrefix, no leading "/"

export interface User {
  // GET /users, exchange replies
  id: Id; // "" in an exchange reply whose identity is not linked
  phone: string;
  locale: string; // "zh-CN", "en", …; "" = default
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
    user_openid_id?: string; // exchange reply only: names the outside identity
  };
}

export interface EnterpriseInfo {
  id: Id;
  no: string; // shown as company id
  full_name: string;
  short_name: string;
  logo: Image; // always present; default small = "images/formal/default/enterprise/small.png"
  creator_id: Id;
  create_at: Ms;
  update_at: Ms;
  phone: string | null;
  domain: string | null;
  address: string | null;
  area_code: string; // 6 digits of the lowest level, or ""
  area_list: { code: string; name: string }[]; // area, city, province: lowest first; [] without area
  industry_code?: string;
  industry_name?: string;
  props: { permissions: Record<string, unknown> };
}
export interface EnterpriseSummary {
  staff_count: number;
}

export interface StaffView {
  // ALL keys in every record, unset ones as "" / 0 / {} :
  id: number;
  staff_id?: number; // equal, when it is there. The client throws away a record with fewer keys than it holds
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
  props: Record<string, string | number>; // custom values by field id; {} when none
  role: "Admin" | "Member";
  delete_at: Ms | 0; // > 0: has left; the record is still answered
}
export type Person = Pick<StaffView, "user_id" | "name" | "nickname" | "avatar">; // inside posts and search results

export interface DepartmentView {
  id: number;
  enterprise_id: Id;
  parent_id: number; // 0 for the root department
  name: string;
  leaf: boolean;
  roles_map: { Manager?: Id; Hrg?: Id }; // no key = nobody
  member_ids: Id[]; // in order, never the manager
  children?: DepartmentView[]; // tree route only
}

export interface Invite {
  id: Id;
  invite_id: Id; // equal
  enterprise_id: Id;
  enterprise_name: string;
  enterprise_logo?: Image | null; // of a company that has one
  user_id?: Id; // the invitee's account when the phone has one
  status: "Init" | "Accepted" | "Rejected" | "Cancelled"; // the client knows only "Init" = open
  props: { username: string; phone: string };
  create_at: Ms;
}
export interface InviteLink {
  id: number;
  code: string;
  expired_at: Ms;
} // shown as SiteURL + code, so code = "/invite/" + random text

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
