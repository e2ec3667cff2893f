import type { Id, Ms } from "./common";

export interface ObjectiveInfo {
  id: Id;
  enterprise_id: Id;
  name: string;
  purpose: string;
  begin_at: Ms;
  end_at: Ms; // first ms of a month, last ms of a month; its year = year of begin_at
  unit?: string;
  init_amount?: number;
  plan_amount: number;
  finished_amount: number;
  calc_expr?: { expr: string }; // references as #{26-character id}.{field}#, e.g. "#…id….value#*0.5+10"
  calc_expr_error?: string;
  aggregate: boolean; // its value is summed into the parent
  leaf: boolean;
  children_num: number; // a new one: true, 0 — else it cannot be deleted
  admin_ids: Id[];
  participant_ids: Id[];
  creator_id: Id;
  create_at: Ms;
  update_at: Ms;
  no_view_auth?: true; // the caller may not see it; then only id and this flag
  children?: ObjectiveInfo[];
  objective_plans?: ObjectivePlan[];
  objective_tasks?: ObjectiveTask[]; // trees. children [] = none; absent with children_num > 0 = not sent
}
export interface ObjectivePlan {
  id: number;
  objective_id: Id;
  type: "Month" | "Week";
  begin_at: Ms;
  end_at: Ms;
  plan_amount: number;
  children_plan_amount: number;
  finished_amount: number; // all cumulative from the objective's start
}
export interface ObjectiveTask {
  id: number;
  objective_id: Id;
  task_id: Id;
}
export interface ObjectiveExprRef {
  channel_id: Id;
  name: string;
  type: "Task" | "Objective";
  admin_ids: Id[];
  plan_amount: number;
  finished_amount: number;
  error?: "Deleted" | "HaveParent" | "ChangeParent";
}
