import type { Id, Ms } from "@/records/common";
import type { ObjectiveExprRef, ObjectiveInfo, ObjectivePlan } from "@/records/objectives";
import type { Task } from "@/records/tasks";

import { path } from "../path";
import type { StatusReply } from "../requests";
import { del, get, getList, post, postForList, put } from "../requests";

type PlanType = ObjectivePlan["type"];

export const objectiveRoutes = {
  /** `previousId` is the sibling before the new objective under the same parents. */
  createObjective: (
    objective: Partial<ObjectiveInfo>,
    adminMemberId: Id,
    parentIds: Id[],
    previousId?: Id | null,
  ) =>
    post<ObjectiveInfo>("/objectives", {
      objective,
      admin_member_id: adminMemberId,
      parent_ids: parentIds,
      previous_id: previousId,
    }),
  modifyObjective: (objectiveId: Id, change: Partial<Pick<ObjectiveInfo, "name" | "purpose">>) =>
    put<StatusReply>(path`/objectives/${objectiveId}/patch`, change),
  modifyObjectiveBeginEndAt: (objectiveId: Id, change: { begin_at: Ms } | { end_at: Ms }) =>
    put<StatusReply>(path`/objectives/${objectiveId}/begin_end_at`, change),
  addObjectiveParents: (objectiveId: Id, parentIds: Id[], previousId?: Id | null) =>
    post<StatusReply>(path`/objectives/${objectiveId}/parents`, {
      parent_ids: parentIds,
      previous_id: previousId,
    }),
  removeObjectiveParents: (objectiveId: Id, parentIds: Id[]) =>
    del<StatusReply>(path`/objectives/${objectiveId}/parents`, { parent_ids: parentIds }),
  deleteObjective: (objectiveId: Id) => del<StatusReply>(path`/objectives/${objectiveId}`),

  loadObjectiveBetweenTime: (enterpriseId: Id, beginAt: Ms, endAt: Ms) =>
    getList<ObjectiveInfo>(path`/enterprises/${enterpriseId}/objectives/tree/${beginAt}/${endAt}`),
  loadObjectiveTree: (objectiveId: Id) => get<ObjectiveInfo | null>(path`/objectives/${objectiveId}/tree`),
  loadObjectiveChildren: (objectiveId: Id) =>
    getList<ObjectiveInfo>(path`/objectives/${objectiveId}/children`),
  loadObjectiveParents: (objectiveId: Id) => getList<ObjectiveInfo>(path`/objectives/${objectiveId}/parents`),
  loadObjectiveDetails: (enterpriseId: Id, objectiveIds: Id[]) =>
    postForList<ObjectiveInfo>(path`/enterprises/${enterpriseId}/objectives/list`, objectiveIds),
  checkObjectivesExist: (enterpriseId: Id) =>
    get<{ existed: boolean }>(path`/enterprises/${enterpriseId}/objectives/exist`),
  loadObjectiveComputedInfos: (enterpriseId: Id, objectiveIds: Id[]) =>
    post<{ data: Record<Id, Pick<ObjectiveInfo, "finished_amount" | "plan_amount" | "unit"> | undefined> }>(
      path`/enterprises/${enterpriseId}/objectives/computed_info`,
      objectiveIds,
    ),
  loadObjectiveUpdateLogs: (objectiveId: Id, query: object) =>
    postForList<unknown>(path`/objectives/${objectiveId}/logs`, query),

  modifyObjectiveUnit: (objectiveId: Id, unit: string) =>
    put<StatusReply>(path`/objectives/${objectiveId}/unit`, { unit }),
  modifyObjectiveInitAmount: (objectiveId: Id, amount: number) =>
    put<StatusReply>(path`/objectives/${objectiveId}/init_amount`, { init_amount: amount }),
  modifyObjectivePlanAmount: (objectiveId: Id, amount: number) =>
    put<StatusReply>(path`/objectives/${objectiveId}/plan_amount`, { plan_amount: amount }),
  modifyObjectiveFinishedAmount: (objectiveId: Id, change: { finished_amount: number; way?: "progress" }) =>
    put<StatusReply>(path`/objectives/${objectiveId}/finished_amount`, change),

  createObjectivePlans: (objectiveId: Id, planType: PlanType | undefined, plans: Partial<ObjectivePlan>[]) =>
    postForList<ObjectivePlan>(path`/objectives/${objectiveId}/plans/${planType ?? "Month"}`, plans),
  /** Replaces all rows of that type. */
  resetObjectivePlans: (objectiveId: Id, planType: PlanType, plans: Partial<ObjectivePlan>[]) =>
    postForList<ObjectivePlan>(path`/objectives/${objectiveId}/plans/reset/${planType}`, plans),
  loadObjectiveChildrenPlans: (objectiveId: Id, planId: number) =>
    get<unknown>(path`/objectives/${objectiveId}/plans/${planId}/children_summary`),
  modifyObjectivePlanIncreasedPlanAmount: (objectiveId: Id, planId: number, amount: number) =>
    put<StatusReply>(path`/objectives/${objectiveId}/plans/${planId}/increased_plan_amount`, {
      increased_plan_amount: amount,
    }),
  modifyObjectivePlanIncreasedFinishedAmount: (objectiveId: Id, planId: number, amount: number) =>
    put<StatusReply>(path`/objectives/${objectiveId}/plans/${planId}/increased_finished_amount`, {
      increased_finished_amount: amount,
    }),
  deleteObjectivePlan: (objectiveId: Id, planId: number) =>
    del<StatusReply>(path`/objectives/${objectiveId}/plans/${planId}`),

  /** Loads the objectives and tasks that the formula refers to. */
  getObjectiveExprRefs: (objectiveId: Id) =>
    postForList<ObjectiveExprRef>(path`/objectives/${objectiveId}/expr/refs`, undefined),
  /** Whether a formula refers to this objective or task. */
  getObjectiveCalcReferencedStatus: (id: Id) => get<boolean>(path`/objective_calc_ref/${id}/referenced`),
  getObjectiveExprTasks: (enterpriseId: Id, start: number, limit = 10) =>
    postForList<Task>(path`/enterprises/${enterpriseId}/tasks/absolute_rooted`, { start, limit }),
  modifyObjectiveExpr: (objectiveId: Id, expression: object) =>
    put<StatusReply>(path`/objectives/${objectiveId}/calc_expr`, expression),
};
