import { HOUR } from "@/constants/general";
import type { ObjectiveInfo, ObjectivePlan } from "@/records/objectives";

import {
  getPlanError,
  exceedsPeriod,
  normalizeNumber,
  sliceBeginEndAtIntoMonth,
  sliceObjectivePlans,
} from "./objectivePlans";

const time = (month: number, day = 1, hour = 0) => new Date(2026, month - 1, day, hour).getTime();

it("cuts a period into its months", () => {
  expect(sliceBeginEndAtIntoMonth(time(1, 31, 10), time(4) - 1)).toEqual([
    { begin_at: time(1, 31, 10), end_at: time(2) - 1 },
    { begin_at: time(2), end_at: time(3) - 1 },
    { begin_at: time(3), end_at: time(4) - 1 },
  ]);
  expect(sliceBeginEndAtIntoMonth(time(2), time(1))).toBeUndefined();
  expect(sliceBeginEndAtIntoMonth(undefined, time(1))).toBeUndefined();
});

it.each([
  ["of the same months, from another time zone", 4, 9, false],
  ["that begins a month earlier", 3, 9, true],
  ["that ends a month later", 4, 10, true],
])("checks whether one period exceeds another: a period %s", (_, first, last, isOutside) => {
  const period = { begin_at: time(4), end_at: time(10) - 1 };
  for (const shift of [-16 * HOUR, 6 * HOUR])
    expect(exceedsPeriod({ begin_at: time(first) + shift, end_at: time(last + 1) - 1 + shift }, period)).toBe(
      isOutside,
    );
});

it.each([
  [10, 3, [3, 6, 10]],
  [2, 3, [0, 0, 2]],
  [10.5, 4, [2, 4, 6, 10.5]],
])("spreads a plan of %p over %p months", (plan_amount, months, amounts) => {
  const plans = sliceObjectivePlans({ begin_at: time(1), end_at: time(months + 1) - 1, plan_amount });
  expect(plans?.map((plan) => plan.plan_amount)).toEqual(amounts);
});

const objective = { begin_at: time(1), end_at: time(12), leaf: false } as ObjectiveInfo;
const plan = (month: number, plan_amount: number, children_plan_amount = 0) =>
  ({
    begin_at: time(month),
    end_at: time(month + 1) - 1,
    plan_amount,
    children_plan_amount,
  }) as ObjectivePlan;

it.each([
  ["outside the objective's period", plan(-3, 1), undefined, /^日期超出/],
  ["different from the children's plans", plan(2, 3, 2), plan(1, 1, 1), /不符/],
  ["different only by a rounding error", plan(2, 0.3, 0.2), plan(1, 0.1, 0), /^$/],
])("checks a plan: %s", (_, row, previous, error) => {
  jest.useFakeTimers({ now: time(6) });
  expect(getPlanError(row, previous, objective, true)).toMatch(error);
  expect(getPlanError(row, previous, { ...objective, leaf: true }, true)).toMatch(/^(日期超出.*)?$/);
  jest.useRealTimers();
});

it("rounds long decimals to three places", () => {
  expect([1.23456, 0.3 - 0.1, 1.5, 2].map((value) => normalizeNumber(value))).toEqual([
    "1.235",
    "0.200",
    1.5,
    2,
  ]);
});
