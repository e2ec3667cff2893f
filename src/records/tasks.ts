import type { Id, Ms } from "./common";
import type { FilterCondition } from "./filters";
import type { Person } from "./organisation";

export type TaskStatus = "Init" | "InProgress" | "Finished" | "Deleted";
export interface Task {
  id: Id;
  enterprise_id: Id;
  name: string;
  purpose?: string;
  module: "Tasks" | "Projects";
  type: string; // the `type` of a DataMeta
  status: TaskStatus;
  status_ex: string;
  priority: number;
  progress: number; // an integer from 0 to 100
  begin_at?: Ms;
  end_at?: Ms;
  finish_at?: Ms;
  create_at: Ms;
  update_at: Ms;
  creator_id: Id;
  admin_ids: Id[];
  participant_ids: Id[];
  leaf: boolean;
  props: Record<string, unknown>; // custom values, and goal: number, goal_unit: string, goal_value: number
  last_post_id: number;
  children?: Task[]; // only in trees, in display order; [] for a leaf
  members?: Person[]; // only in search results
}
export interface TaskPaths {
  tasks: Record<Id, Task>;
  // For each task, its lists of ancestors from the root to the parent; [] if the current user sees none.
  paths: Record<Id, Id[][]>;
}
export interface TaskWatch {
  id: number;
  channel_id: Id; // the task's id
}
/** One row per member and task. */
export interface MemberWorkHours {
  id: number;
  channel_id: Id;
  user_id: Id;
  work_hours: number | null;
  est_work_hours: number | null;
}
export interface WorkHoursSummary {
  work_hours: number;
  est_work_hours: number;
  children_work_hours: number;
  est_children_work_hours: number;
}
export interface TeamWorkHoursRow {
  user_id: Id;
  work_date: Ms; // midnight in local time
  channel_id: Id;
  name: string;
  work_hours: number;
  est_work_hours: number;
}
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
  read: boolean; // by the current user; own reports are always read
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
  type?: EntranceType; // absent for a quick entrance
  data_meta_type: string; // "" for a quick entrance. An entrance's key is its data_meta_type or, if that is "", its id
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
  createAt: Ms; // the client reads this, not create_at
  create_at: Ms;
  conditions: FilterCondition;
}
export interface TaskTemplate {
  id: number;
  enterprise_id: Id | "all";
  name: string;
  description: string;
  image_large: string; // path relative to ImagePrefix
  creator_id: Id;
  create_at: Ms;
  update_at: Ms; // differs between templates, because it is the paging cursor
  content: TemplateNode;
}
export interface TemplateNode {
  // Other fields of a task are passed through.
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
