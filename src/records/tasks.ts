import type { Id, Ms } from "./common";
import type { FilterCondition } from "./filters";
import type { Person } from "./organisation";

export type TaskStatus = "Init" | "InProgress" | "Finished" | "Deleted";
export interface Task {
  // (task lists of the first tab)
  id: Id;
  enterprise_id: Id;
  name: string;
  purpose?: string;
  module: "Tasks" | "Projects";
  type: string; // type: DataMeta.type
  status: TaskStatus;
  status_ex: string;
  priority: number;
  progress: number; // 0–100, whole
  begin_at?: Ms;
  end_at?: Ms;
  finish_at?: Ms;
  create_at: Ms;
  update_at: Ms;
  creator_id: Id;
  admin_ids: Id[];
  participant_ids: Id[];
  leaf: boolean;
  props: Record<string, unknown>; // custom values; goal: number, goal_unit: string, goal_value: number
  last_post_id: number;
  children?: Task[]; // trees only; [] for a leaf, in order
  members?: Person[]; // searches only
}
export interface TaskPaths {
  tasks: Record<Id, Task>;
  paths: Record<Id, Id[][]>;
} // per task its ancestor lists, root first, parent last; [] = root for the reader
export interface TaskWatch {
  id: number;
  channel_id: Id;
} // channel_id = task
export interface MemberWorkHours {
  id: number;
  channel_id: Id;
  user_id: Id;
  work_hours: number | null;
  est_work_hours: number | null;
} // one row per member and task
export interface WorkHoursSummary {
  work_hours: number;
  est_work_hours: number;
  children_work_hours: number;
  est_children_work_hours: number;
}
export interface TeamWorkHoursRow {
  user_id: Id;
  work_date: Ms;
  channel_id: Id;
  name: string;
  work_hours: number;
  est_work_hours: number;
} // work_date = local midnight
export interface Step {
  id: number;
  enterprise_id: Id;
  channel_id: Id;
  content: string;
  status: "Open" | "Finished" | "Deleted";
  create_at: Ms;
  update_at: Ms;
}
export interface ChannelReport {
  id: number;
  enterprise_id: Id;
  channel_id: Id;
  channel_name: string;
  user_id: Id;
  content: string;
  risk: string;
  risk_plan: string;
  for_help: string;
  read: boolean; // the reader's own; own reports are read
  props: { mention_members: Person[] };
  create_at: Ms;
  update_at: Ms;
}
export type EntranceType = "Tasks" | "Projects";
export interface CollaborationEntrance {
  id: Id | "";
  enterprise_id: Id;
  user_id: Id;
  name: string;
  type?: EntranceType; // absent = quick entrance
  data_meta_type: string; // "" for quick ones. Key of an entrance = data_meta_type, else id
  enable: boolean;
  filter_id: Id | "";
  order: number | null;
  create_at: Ms;
  update_at: Ms;
}
export type FilterType = "Standalone" | "Entrance";
export interface SavedFilter {
  id: Id;
  enterprise_id: Id;
  user_id: Id;
  name: string;
  type: FilterType;
  createAt: Ms;
  create_at: Ms;
  conditions: FilterCondition;
} // the client reads createAt
export interface TaskTemplate {
  id: number;
  enterprise_id: Id | "all";
  name: string;
  description: string;
  image_large: string; // path below ImagePrefix
  creator_id: Id;
  create_at: Ms;
  update_at: Ms; // update_at distinct: it is the paging cursor
  content: TemplateNode;
}
export interface TemplateNode {
  // other Task fields pass through
  name: string;
  type?: string;
  module?: string;
  begin_at?: Ms;
  end_at?: Ms;
  goal?: number;
  goal_unit?: string;
  goal_value?: number;
  admin_member_id?: Id;
  member_ids?: Id[];
  member_work_hours?: { user_id: Id; est_work_hours: number }[];
  children?: TemplateNode[];
}
export interface Label {
  id: number;
  type: "GoalUnit" | "CustomStatus";
  name: string;
  enterprise_id: Id;
  user_id: Id;
}
