import { DAY } from "@/constants/general";
import { STATUS_COLORS } from "@/constants/statusColors";
import type { ObjectiveInfo, ObjectivePlan } from "@/records/objectives";

import { getObjectiveHealth } from "./objectiveHealth";

const { gray, green, blue, red } = STATUS_COLORS;
const late = "计划有滞后";

/** Judges an objective that lasts from 0 to 100, at the given time. Each plan lasts 10. */
const judge = (now: number, values: Partial<ObjectiveInfo>, planned: number[] = [], first = 0) =>
  getObjectiveHealth(
    { begin_at: 0, end_at: 100, plan_amount: 100, finished_amount: 0, ...values } as ObjectiveInfo,
    planned.map(
      (plan_amount, i) =>
        ({ plan_amount, begin_at: first + 10 * i, end_at: first + 10 * i + 9 }) as ObjectivePlan,
    ),
    now,
  );

it.each<[string, ReturnType<typeof judge>, ReturnType<typeof judge>]>([
  ["has not begun", judge(-1, {}), { color: gray, percentage: 0, warnings: [] }],
  ["reached", judge(101, { finished_amount: 120 }), { color: green, percentage: 120, warnings: [] }],
  ["missed", judge(101, { finished_amount: 99 }), { color: red, percentage: 99, warnings: [late] }],
  [
    "lowered as planned",
    judge(101, { init_amount: 100, plan_amount: 40, finished_amount: 30 }),
    { color: green, percentage: 117, warnings: [] },
  ],
  [
    "not lowered far enough",
    judge(101, { init_amount: 100, plan_amount: 40, finished_amount: 70 }),
    { color: red, percentage: 50, warnings: [late] },
  ],
  ["in its first month", judge(5, {}, [50, 100]), { color: blue, percentage: 0, warnings: [] }],
  ["behind last month's plan", judge(15, {}, [50, 100]), { color: red, percentage: 0, warnings: [late] }],
  [
    "with plans that begin before it",
    judge(15, { finished_amount: 50 }, [50, 100], -40 * DAY),
    { color: blue, percentage: 50, warnings: ["计划不在日期范围"] },
  ],
  [
    "at half a percent",
    judge(5, { plan_amount: 40, finished_amount: 23 }),
    { color: blue, percentage: 58, warnings: [] },
  ],
  [
    "at half a percent, with decimals",
    judge(5, { plan_amount: 20, finished_amount: 2.3 }),
    { color: blue, percentage: 12, warnings: [] },
  ],
  [
    "at half a percent, with decimals from the start",
    judge(5, { init_amount: 1.2, plan_amount: 10, finished_amount: 6.7 }),
    { color: blue, percentage: 63, warnings: [] },
  ],
  ["with nothing to reach", judge(5, { plan_amount: 0 }), { color: blue, percentage: 0, warnings: [] }],
  ["without amounts", judge(5, { plan_amount: undefined }), { percentage: 0, warnings: [] }],
])("judges the progress of an objective: %s", (_, health, expected) => expect(health).toEqual(expected));
