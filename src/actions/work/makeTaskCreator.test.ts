import { Client1 } from "@/client/client1";
import { EnterpriseClient } from "@/client/routes/organisation";
import { TaskQueryClient } from "@/client/routes/work";
import { DAY } from "@/constants/general";
import { getCurrentEnterpriseId } from "@/store/enterprise/selectors";
import type { AppStore } from "@/store/types";
import { getCurrentUserId } from "@/store/users/selectors";
import { connectToService } from "@/testing/connectToService";

import { makeTaskCreator } from "./makeTaskCreator";
import { createTask, createTaskTree } from "./taskChanges";
import { enterprises } from "../../../service/demo/people";
import { createTask as storeTask } from "../../../service/routes/work/tasks";

let service: Awaited<ReturnType<typeof connectToService>>;
let store: AppStore;

beforeAll(async () => {
  service = await connectToService();
});
beforeEach(async () => {
  await service.dev("POST /reset", { seed: "small" });
  store = await service.signIn("13800000001");
});
afterEach(() => Client1.setRequestTimeout(30_000));
afterAll(() => service.close());

const body = (name: string) => ({ task: { name, type: "Task" }, parent_ids: [] });

async function findNames(term: string) {
  const enterpriseId = getCurrentEnterpriseId(store.getState());
  const tasks = await TaskQueryClient.loadCriteriaTaskList(enterpriseId, { term, start: 0, count: 20 });
  return tasks.map(({ name }) => name);
}

const loseResponse = async (path = "/tasks/create") => {
  await service.dev("POST /rules", { method: "POST", path, hold: "lost", times: 1 });
  Client1.setRequestTimeout(200);
};

test("a created task is found when its response is lost", async () => {
  await loseResponse();
  const { data } = await store.dispatch(makeTaskCreator(createTask)(body("周报")));
  expect(data).toMatchObject({ id: expect.any(String), name: "周报" });
  expect(await findNames("周报")).toEqual(["周报"]);
});

test("a task tree is created once when its response is lost", async () => {
  await loseResponse("/tasks/creates");
  const task = { name: "周报", children: [{ name: "周报附件" }] };
  const { data } = await store.dispatch(makeTaskCreator(createTaskTree)({ task }));
  expect(data).toMatchObject({ name: "周报" });
  expect(await findNames("周报")).toHaveLength(2);
});

test.each([
  ["周报", ["周报"]],
  ["周报二", ["周报二"]],
])("a creation repeated as %s after a lost response leaves one task", async (name, found) => {
  const create = makeTaskCreator(createTask);
  await loseResponse();
  await service.dev("POST /rules", { path: "/enterprises/*/tasks/list", status: 502, times: 1 });
  expect((await store.dispatch(create(body("周报")))).error).toBeDefined();

  const { data } = await store.dispatch(create(body(name)));
  expect(data).toMatchObject({ name });
  expect(await findNames("周报")).toEqual(found);
});

test("an older task of the same name is not mistaken for the new one", async () => {
  const enterprise_id = getCurrentEnterpriseId(store.getState());
  const creator_id = getCurrentUserId(store.getState());
  storeTask({ name: "周报", enterprise_id, creator_id, create_at: Date.now() - 7 * DAY });
  await service.dev("POST /rules", { method: "POST", path: "/tasks/create", drop: true, times: 1 });
  const create = makeTaskCreator(createTask);
  expect((await store.dispatch(create(body("周报")))).error).toBeDefined();
  await store.dispatch(create(body("周报")));
  expect(await findNames("周报")).toEqual(["周报", "周报"]);
});

test("a task is created in this device's enterprise after a switch on another device", async () => {
  await service.dev("POST /reset", { seed: "demo" });
  store = await service.signIn("13800000001");
  await EnterpriseClient.updateLastEnterprise(enterprises.b);
  const { data } = await store.dispatch(makeTaskCreator(createTask)(body("周报")));
  expect(data).toMatchObject({ enterprise_id: enterprises.a });
});
