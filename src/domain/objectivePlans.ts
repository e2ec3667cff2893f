import { getMonthStart, sliceTimesIntoMonth } from "@/common/time";
import type { Ms } from "@/records/common";
import type { ObjectiveInfo, ObjectivePlan } from "@/records/objectives";

import { moveIntoFirstMonth, moveIntoLastMonth } from "./objectiveTrees";

type Period = Pick<ObjectiveInfo, "begin_at" | "end_at">;

/** Splits a period into calendar months. The first and the last one are cut to the period. */
export function sliceBeginEndAtIntoMonth(beginAt: Ms | undefined, endAt: Ms | undefined) {
  const bounds = sliceTimesIntoMonth(beginAt, endAt);
  return bounds?.slice(1).map((next, i) => ({ begin_at: bounds[i]!, end_at: next - 1 }));
}

/** Whether `inner` starts in an earlier month or ends in a later one. Dates can come from different time zones. */
export const exceedsPeriod = (inner: Period, outer: Period) =>
  getMonthStart(moveIntoFirstMonth(inner.begin_at)) < getMonthStart(moveIntoFirstMonth(outer.begin_at)) ||
  getMonthStart(moveIntoLastMonth(inner.end_at)) > getMonthStart(moveIntoLastMonth(outer.end_at));

/** Spreads the planned amount evenly over the months, as running totals; the last one includes the remainder. */
export function sliceObjectivePlans({
  begin_at,
  end_at,
  plan_amount,
}: Pick<ObjectiveInfo, "begin_at" | "end_at" | "plan_amount">) {
  const slices = sliceBeginEndAtIntoMonth(begin_at, end_at);
  const share = Math.floor(plan_amount / (slices?.length ?? 1));
  return slices?.map((slice, i) => ({
    ...slice,
    plan_amount: i === slices.length - 1 ? plan_amount : share * (i + 1),
  }));
}

/** Amounts have at most three decimals, so smaller differences are rounding errors. */
const isSameAmount = (one: number, other: number) => Math.abs(one - other) < 0.0001;

/** Returns what is wrong with a row of a plan, or "" when nothing is. */
export function getPlanError(
  plan: ObjectivePlan,
  previous: ObjectivePlan | undefined,
  objective: ObjectiveInfo,
  hasAggregatingChild: boolean,
) {
  if (plan.end_at < objective.begin_at || objective.end_at < plan.begin_at)
    return "日期超出“起止日期”，无效计划，请删除";
  const added = plan.plan_amount - (previous?.plan_amount ?? 0);
  const addedBelow = plan.children_plan_amount - (previous?.children_plan_amount ?? 0);
  const isChecked = !objective.leaf && hasAggregatingChild && Date.now() > plan.begin_at;
  return isChecked && !isSameAmount(added, addedBelow)
    ? "“计划新增当前值”与“下级计划新增当前值”不符，请与下级目标负责人沟通调整"
    : "";
}

/** Returns the number with three decimals when it has more than `digits`, otherwise unchanged. */
export const normalizeNumber = (value: number, digits = 3) =>
  (String(value).split(".")[1]?.length ?? 0) > digits ? value.toFixed(3) : value;
