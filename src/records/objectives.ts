import type { Id, Ms } from "./common";

export interface ObjectiveInfo {
  id: Id;
  enterprise_id: Id;
  name: string;
  purpose: string;
  begin_at: Ms;
  end_at: Ms; // from the first ms of a month to the last ms of a month; begin_at determines the year
  unit?: string;
  init_amount?: number;
  plan_amount: number;
  finished_amount: number;
  calc_expr?: { expr: string }; // a reference is written as #{26-character id}.{field}#, e.g. "#…id….value#*0.5+10"
  calc_expr_error?: string;
  aggregate: boolean; // whether the value counts toward the parent's sum
  leaf: boolean;
  children_num: number; // a new objective has leaf = true and children_num = 0, otherwise it cannot be deleted
  admin_ids: Id[];
  participant_ids: Id[];
  creator_id: Id;
  create_at: Ms;
  update_at: Ms;
  no_view_auth?: true; // the current user may not see the objective: only id and this flag are sent
  // The next three fields are only in trees. If children_num > 0 and `children` is absent, the children were not sent.
  children?: ObjectiveInfo[];
  objective_plans?: ObjectivePlan[];
  objective_tasks?: ObjectiveTask[];
}
export interface ObjectivePlan {
  id: number;
  objective_id: Id;
  type: "Month" | "Week";
  begin_at: Ms;
  end_at: Ms;
  plan_amount: number;
  children_plan_amount: number;
  finished_amount: number; // all amounts are cumulative from the objective's start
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
