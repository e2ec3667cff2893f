import { loadWorkHoursByUserIds } from "@/actions/messaging/channels";
import {
  loadTasksStatisticsNumsInTeam,
  loadTasksViewRange,
  loadTodoTasksByUserIdInTeam,
  loadWorkHoursUnset,
} from "@/actions/work/teamTasks";
import type { Id } from "@/records/common";
import { connectToService } from "@/testing/connectToService";

import { createTask } from "./tasks";
import { data, fixedId, nextNumber } from "../../core/data";

let service: Awaited<ReturnType<typeof connectToService>>;
beforeAll(async () => {
  service = await connectToService();
  await service.dev("POST /reset", { seed: "small" });
});
afterAll(() => service.close());

const DAY = 86_400_000;
const [wangwu, lisi] = [fixedId("wangwu"), fixedId("lisi")];
const now = Date.now();
const span = { begin_at: now - 2 * DAY, end_at: now + 8 * DAY };

test("a user without subordinates sees only their own work", async () => {
  const { dispatch } = await service.signIn("13800000002");
  expect((await dispatch(loadTasksViewRange())).data).toEqual({});
  const ask = async (userId: string) => {
    const people = { member_ids: [userId], role: "Participant" as const, ...span };
    const counts = await dispatch(loadTasksStatisticsNumsInTeam(people));
    const others = await Promise.all([
      dispatch(loadTodoTasksByUserIdInTeam({ ...people, query_type: "total", count: 20 }, [])),
      dispatch(loadWorkHoursByUserIds([userId], now, now + DAY)),
      dispatch(loadWorkHoursUnset({ user_id: userId, end_at_from: now, end_at_to: now + DAY })),
    ]);
    return [counts.data, ...others.map(({ error }) => error?.server_error_id)];
  };
  expect(await ask(lisi)).toEqual([expect.objectContaining({ total: 1 }), undefined, undefined, undefined]);
  const refused = "invalid_authority";
  expect(await ask(wangwu)).toEqual([
    { error: true, message: "invalid_member_id" },
    refused,
    refused,
    refused,
  ]);
});

test("the next page misses no task when colleagues finish some of those before it", async () => {
  const { dispatch } = await service.signIn("13800000002");
  const people = { creator_id: lisi, admin_ids: [lisi], status: "InProgress" as const, ...span };
  const tasks = Array.from({ length: 8 }, (_, i) =>
    createTask({ name: `盘点${i}号仓库`, enterprise_id: fixedId("shilikeji"), ...people }),
  );
  const query = { member_ids: [lisi], role: "Admin" as const, ...span, count: 4 };
  const load = async (loadedIds: Id[]) =>
    (
      await dispatch(loadTodoTasksByUserIdInTeam({ ...query, query_type: "in_progress" }, loadedIds))
    ).data!.map(({ id }) => id);
  const first = await load([]);
  for (const task of tasks.slice(0, 2)) task.status = "Finished";
  expect(new Set([...first, ...(await load(first))])).toEqual(new Set(tasks.map(({ id }) => id)));
});

test.each([
  ["done on a weekend", 5, 6, 6],
  ["half-way through", -10, 10, 12],
])("the daily hours of a task %s add up to the hours booked", async (_, first, last, booked) => {
  const { dispatch } = await service.signIn("13800000002");
  // The days count from the Monday two weeks before this week's, or from today.
  const today = new Date();
  const monday = today.getDate() - ((today.getDay() + 6) % 7) - 14;
  const start = first > 0 ? monday : today.getDate();
  const at = (days: number, hour = 0) =>
    new Date(today.getFullYear(), today.getMonth(), start + days, hour).getTime();
  const people = { creator_id: lisi, admin_ids: [lisi] };
  const span = { begin_at: at(first, 9), end_at: at(last, 18) };
  const { id } = createTask({ name: "盘点", enterprise_id: fixedId("shilikeji"), ...people, ...span });
  const hours = { work_hours: booked, est_work_hours: null };
  data.workHours.push({ id: nextNumber("workHours"), channel_id: id, user_id: lisi, ...hours });

  const rows = (await dispatch(loadWorkHoursByUserIds([lisi], at(first), at(last + 1)))).data!;
  const own = rows.filter(({ channel_id }) => channel_id === id);
  // The hours of each day are rounded, so their sum can differ slightly.
  expect(Math.round(own.reduce((sum, { work_hours }) => sum + work_hours, 0))).toBe(booked);
});
