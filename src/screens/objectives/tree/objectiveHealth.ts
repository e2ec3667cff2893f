import { STATUS_COLORS } from "@/constants/statusColors";
import { exceedsPeriod } from "@/domain/objectivePlans";
import type { ObjectiveInfo, ObjectivePlan } from "@/records/objectives";

interface ObjectiveHealth {
  /** Undefined if the objective has no amounts. */
  color?: string;
  /** The progress from the initial amount to the planned one. */
  percentage: number;
  warnings: string[];
}

const { gray, green, blue, red } = STATUS_COLORS;
const LATE = "计划有滞后";

/** Compares an objective with its plans. The amount of a plan is to be reached by the end of that plan. */
export function getObjectiveHealth(
  objective: ObjectiveInfo,
  plans: readonly ObjectivePlan[],
  now = Date.now(),
): ObjectiveHealth {
  const { begin_at, end_at, init_amount, plan_amount, finished_amount } = objective;
  if (!isAmount(plan_amount) || !isAmount(finished_amount)) return { percentage: 0, warnings: [] };
  const [from, to, done] = [Number(init_amount ?? 0), Number(plan_amount), Number(finished_amount)];
  const span = to - from;
  // `toFixed` removes binary rounding errors: 2.3 of 20 are 11.5%, which is rounded up.
  const percentage = span && to ? Math.round(Number(((100 * (done - from)) / span).toFixed(6))) : 0;
  const makeHealth = (color: string, ...warnings: string[]): ObjectiveHealth => ({
    color,
    percentage,
    warnings,
  });

  if (begin_at > now) return makeHealth(gray);
  if (end_at < now) return (span < 0 ? done <= to : done >= to) ? makeHealth(green) : makeHealth(red, LATE);

  const [first, last] = [plans[0], plans.at(-1)];
  if (!first || !last) return makeHealth(blue);
  // The amount that was to be reached by the end of the previous month.
  const expected = plans[plans.findLastIndex((plan) => plan.begin_at <= now) - 1]?.plan_amount ?? 0;
  const planned = { begin_at: first.begin_at, end_at: last.end_at };
  const rangeWarnings = exceedsPeriod(planned, objective) ? ["计划不在日期范围"] : [];
  return done >= expected ? makeHealth(blue, ...rangeWarnings) : makeHealth(red, LATE, ...rangeWarnings);
}

const isAmount = (value: unknown) => value != null && value !== "" && Number.isFinite(Number(value));
