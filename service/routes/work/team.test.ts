/** @jest-environment node */
import { loadWorkHoursByUserIds } from "@/actions/messaging/channels";
import {
  loadTasksStatisticsNumsInTeam,
  loadTasksViewRange,
  loadTodoTasksByUserIdInTeam,
  loadWorkHoursUnset,
} from "@/actions/work/teamTasks";
import { connectToService } from "@/testing/connectToService";

import { fixedId } from "../../core/data";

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

test("who leads nobody sees his own work and no one else's", async () => {
  const { dispatch } = await service.signIn("13800000002");
  expect((await dispatch(loadTasksViewRange())).data).toEqual({});
  const ask = async (userId: string) => {
    const people = { member_ids: [userId], role: "Participant" as const, ...span };
    const counts = await dispatch(loadTasksStatisticsNumsInTeam(people));
    const others = await Promise.all([
      dispatch(loadTodoTasksByUserIdInTeam({ ...people, query_type: "total", start: 0, count: 20 })),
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
