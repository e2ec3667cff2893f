import type { Channel } from "@/records/messaging";
import type { Notice } from "@/records/notices";
import type { StaffView } from "@/records/organisation";
import type { Task } from "@/records/tasks";

// Complete records, as the service sends them. A test passes only the fields that matter to it.

const enterprise_id = "e1";
const changed = { create_at: 1, update_at: 1 };

export const makeStaff = (changes: Partial<StaffView> = {}): StaffView => ({
  id: 1,
  staff_id: 1,
  user_id: "u1",
  enterprise_id,
  name: "张三",
  nickname: "",
  avatar: { id: "", small: "", large: "" },
  avatar_manual: false,
  sex: "Male",
  phone: "",
  email: "",
  land_line: "",
  no: "",
  join_at: 1,
  duty: "",
  props: {},
  role: "Member",
  delete_at: 0,
  ...changes,
});

export const makeChannel = (changes: Partial<Channel> = {}): Channel => ({
  id: "c1",
  enterprise_id,
  type: "Task",
  name: "新品发布",
  member_ids: [],
  pinned: false,
  notify_props: { disturbing: true },
  last_post_id: 0,
  ...changed,
  ...changes,
});

export const makeTask = (changes: Partial<Task> = {}): Task => ({
  id: "t1",
  enterprise_id,
  name: "新品发布",
  module: "Tasks",
  type: "Tasks",
  status: "Init",
  status_ex: "",
  priority: 0,
  progress: 0,
  creator_id: "u1",
  admin_ids: [],
  participant_ids: [],
  leaf: true,
  props: {},
  last_post_id: 0,
  ...changed,
  ...changes,
});

export const makeNotice = (changes: Partial<Notice> = {}): Notice => ({
  id: 1,
  enterprise_id,
  channel_id: "c1",
  channel_name: "新品发布",
  name: "开例会",
  comment: "",
  receivers: [],
  user_ids: [],
  creator_id: "u1",
  first_at: 1,
  next_at: 0,
  repeat_rule: { type: "" },
  status: "Running",
  ...changed,
  ...changes,
});
