import type { Step } from "@/records/tasks";
import { getChannelRelations } from "@/store/channels/selectors";
import { getStepIds } from "@/store/steps/selectors";
import { getAllTaskPaths, getGoalValuesInTaskById, getTaskById, getWorkHours } from "@/store/tasks/selectors";
import type { AppStore } from "@/store/types";
import { connectToService } from "@/testing/connectToService";
import { makeTask } from "@/testing/records";

import { batchLoadTaskSteps } from "./steps";
import { loadIntervalRootedTasks, loadTaskGoalValues, loadTaskPath } from "./tasks";
import { batchLoadTaskWorkHours } from "./workHours";

let service: Awaited<ReturnType<typeof connectToService>>;
let store: AppStore;

beforeAll(async () => (service = await connectToService()));
beforeEach(async () => {
  await service.dev("POST /reset", { seed: "small" });
  store = await service.signIn("13800000001");
});
afterAll(() => service.close());

const answer = (line: string, body: unknown) => {
  const [method, path] = line.split(" ");
  return service.dev("POST /rules", { method, path, body });
};

test("a top-level task is stored with an empty path", async () => {
  await answer("GET /tasks/top/path", { tasks: {} });
  await store.dispatch(loadTaskPath("top"));
  await answer("GET /tasks/alone/path", null);
  await store.dispatch(loadTaskPath("alone"));
  const paths = { low: [["top", "middle"]], middle: [["top"]] };
  await answer("GET /tasks/low/path", { tasks: { top: makeTask({ id: "top" }) }, paths });
  await store.dispatch(loadTaskPath("low"));
  expect(getAllTaskPaths(store.getState())).toEqual({ top: [], alone: [], ...paths });
  expect(getTaskById(store.getState(), "top")).toBeDefined();
});

test("the task trees of an interval are stored and returned with their relations", async () => {
  const low = makeTask({ id: "low" });
  const trees = [{ ...makeTask({ id: "top" }), children: [low] }];
  await answer("GET /enterprises/*/tasks/rooted/1/2", trees);
  expect(await store.dispatch(loadIntervalRootedTasks(1, 2))).toMatchObject({
    data: trees,
    rootTaskIds: ["top"],
    channelRelations: { top: ["low"], low: [] },
  });
  expect(getChannelRelations(store.getState()).top).toEqual(["low"]);
  expect(getTaskById(store.getState(), "low")).toEqual(low);
});

test("goal values are stored by time unless the caller declines", async () => {
  const values = [{ create_at: 5, finished_value: 40 }];
  await answer("GET /enterprises/*/channels/t/goal_value", values);
  await store.dispatch(loadTaskGoalValues("t"));
  await answer("GET /enterprises/*/channels/t/sub/goal_value", []);
  expect((await store.dispatch(loadTaskGoalValues("t", "sub", false))).data).toEqual([]);
  expect(getGoalValuesInTaskById(store.getState(), "t")).toEqual({ 5: 40 });
});

test("work hours and steps of several tasks are grouped by task", async () => {
  const rows = [
    { id: 7, channel_id: "a" },
    { id: 3, channel_id: "b" },
    { id: 5, channel_id: "a" },
  ];
  const byTask = { a: [rows[0], rows[2]], b: [rows[1]] };
  await answer("POST /channels/work_hours", rows);
  expect((await store.dispatch(batchLoadTaskWorkHours(["a", "b"]))).data).toEqual(byTask);
  expect(getWorkHours(store.getState())).toEqual({});

  await answer("POST /channels/steps", rows as Step[]);
  expect((await store.dispatch(batchLoadTaskSteps(["a", "b", "c"]))).data).toEqual(byTask);
  const ids = ["a", "b", "c"].map((id) => getStepIds(store.getState(), id));
  expect(ids).toEqual([[5, 7], [3], undefined]);
});
