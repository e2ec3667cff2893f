import {
  addToObjectiveFinishedAmount,
  createObjective,
  loadObjectiveByYear,
} from "@/actions/work/objectives";
import type { ObjectiveInfo, ObjectivePlan, ObjectiveTask } from "@/records/objectives";
import { receivedRelations } from "@/store/channels/actions";
import { getChannelRelationsByParentId } from "@/store/channels/selectors";
import * as actions from "@/store/objectives/actions";
import { getObjective, getYearObjectiveIds } from "@/store/objectives/selectors";
import type { RootState } from "@/store/types";
import { connectToEvents, until } from "@/testing/connectToEvents";
import { makeStore } from "@/testing/store";

import { objectiveEvents } from "./objectiveEvents";
import { fixedId } from "../../../service/core/data";
import type { SyncEventResult, WebsocketMessage } from "../eventFamily";
import { close } from "../socket";

jest.mock("@/constants/general", () => ({ ...jest.requireActual("@/constants/general"), SECOND: 20 }));

const year = new Date().getFullYear();
const period = { begin_at: new Date(year, 0, 1).getTime(), end_at: new Date(year + 1, 0, 1).getTime() - 1 };

test.each(["live", "missed", "missed, but loaded since"])(
  "the objective tree follows events: %s",
  async (way) => {
    const service = await connectToEvents();
    await service.dev("POST /reset", { seed: "demo" });
    const store = await service.signIn("13800000001");
    const { dispatch, getState } = store;
    const [revenue, east, lisi] = ["revenue", "revenueeast", "lisi"].map(fixedId) as [string, string, string];
    await dispatch(loadObjectiveByYear(year));
    await service.follow(store);

    const colleague = await service.signInOnOtherDevice("13800000002");
    const objective = { enterprise_id: fixedId("shilikeji"), ...period, unit: "万元" };
    const add = (name: string, parentIds: string[], previous_id?: string) =>
      colleague<ObjectiveInfo>("POST /objectives", {
        objective: { ...objective, name },
        admin_member_id: lisi,
        parent_ids: parentIds,
        previous_id,
      });
    const created: string[] = [];
    let handedOver = "";
    const happen = async () => {
      handedOver = (await add("交给我的", [])).id;
      await colleague(`POST /channels/${handedOver}/admin`, { admin_member_id: fixedId("wangwu") });
      for (const previous of [east, "", undefined]) created.push((await add("新的", [revenue], previous)).id);
      await colleague(`PUT /objectives/${created[0]}/finished_amount`, { finished_amount: 40 });
      await colleague(`PUT /objectives/${created[0]}/patch`, { name: "改了名字" });
      await colleague(`DELETE /objectives/${created[2]}`);
      if (way.includes("loaded")) await dispatch(loadObjectiveByYear(year));
    };
    await (way === "live" ? happen() : service.whileOffline(happen));
    await service.waitForResponses(store);

    const children = getChannelRelationsByParentId(getState(), revenue)!;
    expect(children.slice(0, 3)).toEqual([created[1], east, created[0]]);
    expect(getObjective(getState(), revenue)).toMatchObject({
      children_num: children.length,
      leaf: false,
      finished_amount: 1900,
    });
    expect(getObjective(getState(), created[0]!)?.name).toBe("改了名字");
    expect(getObjective(getState(), created[2]!)).toBeUndefined();
    expect(getYearObjectiveIds(getState(), year)).toContain(handedOver);
    dispatch(close());
    await service.close();
  },
);

test("a user who joins a part of an objective that they have left sees what has changed below it since", async () => {
  const service = await connectToEvents();
  await service.dev("POST /reset", { seed: "demo" });
  const colleague = await service.signInOnOtherDevice("13800000002");
  const [wangwu, lisi] = ["wangwu", "lisi"].map(fixedId) as [string, string];
  const add = async (name: string, parent_ids: string[]) => {
    const objective = { name, enterprise_id: fixedId("shilikeji"), ...period };
    const body = { objective, admin_member_id: lisi, parent_ids };
    return (await colleague<ObjectiveInfo>("POST /objectives", body)).id;
  };
  const top = await add("华北营收", []);
  const part = await add("北京营收", [top]);
  const old = await add("一月", [part]);
  await colleague(`POST /channels/${top}/members`, [wangwu]);
  const store = await service.signIn("13800000001");
  await store.dispatch(loadObjectiveByYear(year));
  await service.follow(store);

  await colleague(`DELETE /channels/${top}/members`, [wangwu]);
  await colleague(`PUT /objectives/${old}/finished_amount`, { finished_amount: 40 });
  const added = await add("二月", [part]);
  await colleague(`POST /channels/${part}/members`, [wangwu]);
  await service.waitForResponses(store);
  expect(getChannelRelationsByParentId(store.getState(), part)).toEqual([old, added]);
  expect(getObjective(store.getState(), old)?.finished_amount).toBe(40);
  store.dispatch(close());
  await service.close();
});

test("an outdated response does not undo an objective event", async () => {
  const service = await connectToEvents();
  await service.dev("POST /reset", { seed: "demo" });
  const store = await service.signIn("13800000001");
  await store.dispatch(loadObjectiveByYear(year));
  await service.follow(store);
  const path = "/enterprises/*/objectives/tree/**";
  await service.dev("DELETE /requests");
  await service.dev("POST /rules", { path, hold: "answer" });
  const loading = store.dispatch(loadObjectiveByYear(year));
  await service.waitForRequests(path);
  const id = fixedId("satisfaction");
  const colleague = await service.signInOnOtherDevice("13800000002");
  await colleague(`PUT /objectives/${id}/patch`, { name: "新的名字" });
  await until(() => getObjective(store.getState(), id)?.name === "新的名字");
  await service.dev("POST /rules/answer/release");
  await loading;
  expect(getObjective(store.getState(), id)?.name).toBe("新的名字");
  store.dispatch(close());
  await service.close();
});

test("an objective change counts once when its response is late or lost", async () => {
  const service = await connectToEvents();
  await service.dev("POST /reset", { seed: "demo" });
  const { dispatch, getState } = await service.signIn("13800000001");
  await dispatch(loadObjectiveByYear(year));
  const [id, me] = [fixedId("satisfaction"), fixedId("wangwu")];

  // The store receives no events here, so nothing tells it of the first addition.
  const sent = await Promise.all([1, 0.2].map((added) => dispatch(addToObjectiveFinishedAmount(id, added))));
  expect(sent.map(({ error }) => error)).toEqual([undefined, undefined]);
  await dispatch(loadObjectiveByYear(year));
  expect(getObjective(getState(), id)?.finished_amount).toBe(94.2);

  const { fetch } = globalThis;
  const loseAnswer = (method: string, ...troubles: object[]) => {
    globalThis.fetch = async (...request) => {
      if (request[1]?.method !== method) return fetch(...request);
      globalThis.fetch = fetch;
      await fetch(...request);
      for (const rule of troubles) await service.dev("POST /rules", rule);
      throw new Error("The response was lost.");
    };
  };
  loseAnswer("put");
  expect((await dispatch(addToObjectiveFinishedAmount(id, 1))).error).toBeUndefined();
  expect(getObjective(getState(), id)?.finished_amount).toBe(95.2);

  // The connection is gone for longer, and the user tries again.
  loseAnswer("put", { path: "/enterprises/*/objectives/list", drop: true });
  expect((await dispatch(addToObjectiveFinishedAmount(id, 1))).error).toBeDefined();
  expect((await dispatch(addToObjectiveFinishedAmount(id, 1))).error).toBeUndefined();
  await dispatch(loadObjectiveByYear(year));
  expect(getObjective(getState(), id)?.finished_amount).toBe(96.2);

  const create = () =>
    dispatch(createObjective({ name: "一", enterprise_id: fixedId("shilikeji"), ...period }, me, []));
  loseAnswer("post");
  const { data } = await create();
  expect(getYearObjectiveIds(getState(), year)).toContain(data?.id);

  await service.dev("POST /rules", { method: "POST", path: "/objectives", drop: true });
  expect((await create()).error).toBeDefined();
  await service.close();
});

const [me, other] = ["me", "other"];
const plan = (id: number, objective_id: string) => ({ id, objective_id }) as ObjectivePlan;
const link = (id: number) => ({ id, objective_id: "a", task_id: "t" }) as ObjectiveTask;
const makeObjective = (id: string, values: Partial<ObjectiveInfo> = {}) =>
  ({
    id,
    ...period,
    children_num: 0,
    leaf: true,
    admin_ids: [other],
    participant_ids: [me],
    ...values,
  }) as ObjectiveInfo;

/** "a" is a root with the children "b" and "c". */
const tree = () => {
  const store = makeStore(
    actions.receivedObjectiveIdsInYear(year, ["a"]),
    actions.receivedObjectiveList([
      makeObjective("a", { children_num: 2, leaf: false }),
      makeObjective("b"),
      makeObjective("c"),
    ]),
    receivedRelations({ a: ["b", "c"], b: [], c: [] }),
    actions.receivedObjectivePlans({ 1: plan(1, "a"), 2: plan(2, "a") }),
    actions.receivedObjectivePlanIdsInObjective({ a: [1, 2] }),
    actions.receivedObjectiveTasks({ 1: link(1) }),
    actions.receivedObjectiveTaskIdsInObjective({ a: [1] }),
  );
  const tell = (event: string, data: object) => {
    const message = { event, data, broadcast: { enterprise_id: "" } } as WebsocketMessage<never>;
    const state = { ...store.getState(), entities: { ...store.getState().entities } } as RootState;
    state.entities.users = { ...state.entities.users, currentUserId: me! };
    const result: SyncEventResult = objectiveEvents[event]!.change!(message, state);
    result.actions?.forEach((action) => store.dispatch(action));
    return result;
  };
  return { tell, getState: store.getState, get: (id: string) => getObjective(store.getState(), id) };
};

test("a new objective in a year that is not loaded asks to load the year", () => {
  const next = year + 1;
  const objective_view = makeObjective("x", { begin_at: new Date(next, 3, 1).getTime() });
  expect(tree().tell("objective_created", { objective_view })).toEqual({
    appEvents: [["load_objective_year", { year: next }]],
  });
});

test("a new objective below an unknown parent loads the tree from a known ancestor", () => {
  const { tell } = tree();
  const child = { objective_view: makeObjective("x"), parent_ids: ["?"], member_parent_paths: [["a", "?"]] };
  expect(tell("objective_parents_add_child", child)).toEqual({ objectiveTreeIds: ["a"] });
});

test("a root objective moves to the year of its new start, a child stays below its parent", () => {
  const { tell, getState, get } = tree();
  const begin_at = new Date(year - 1, 11, 1).getTime();
  tell("objective_updated", { objectives: [{ id: "b", begin_at }] });
  expect(getYearObjectiveIds(getState(), year)).toEqual(["a"]);
  tell("objective_updated", { objectives: [{ id: "a", begin_at }] });
  expect(getYearObjectiveIds(getState(), year)).toEqual([]);
  expect(get("a")?.begin_at).toBe(begin_at);
  // This one comes from a year that is not loaded.
  const { objectiveYears } = tell("objective_updated", { objectives: [{ id: "?", ...period }] });
  expect(objectiveYears).toEqual([String(year)]);

  // The list of that year is not loaded, but the parent's children are.
  tell("objective_parents_add_child", {
    objective_view: makeObjective("x", { begin_at }),
    parent_ids: ["a"],
  });
  expect(getChannelRelationsByParentId(getState(), "a")).toEqual(["b", "c", "x"]);
});

test("an objective that the user leaves stays below its parent, but a root is replaced by its child", () => {
  const { tell, get, getState } = tree();
  tell("objective_leave", { objective_id: "b", operator_id: me });
  expect(get("b")?.participant_ids).toEqual([]);
  expect(get("a")?.children_num).toBe(2);

  tell("objective_leave", { objective_id: "a", operator_id: other, rooted_objective_ids: ["c"] });
  expect(get("a")).toBeUndefined();
  expect(getYearObjectiveIds(getState(), year)).toEqual(["c"]);
  expect(getState().entities.objectives).toMatchObject({ objectivePlans: {}, objectiveTasks: {} });
});

test("a root objective appears in its year when the user joins it", () => {
  const { tell, getState } = tree();
  const view = makeObjective("x", { participant_ids: [] });
  const join = { objective_view: view, member_parent_paths: [], not_rooted_objective_ids: ["a"] };
  // The tree brings the plans.
  expect(tell("objective_join", join).objectiveTreeIds).toEqual(["x"]);
  expect(getYearObjectiveIds(getState(), year)).toEqual(["x"]);
  expect(getObjective(getState(), "x")?.participant_ids).toEqual([me]);
});

test("plans and task links of an objective follow events", () => {
  const { tell, getState } = tree();
  const get = () => getState().entities.objectives;
  tell("objective_plan_reseted", {
    removed_objective_plan_ids: [1, 2],
    created_objective_plans: [plan(3, "a"), plan(4, "?")],
  });
  expect(get().objectivePlanIdsInObjective).toEqual({ a: [3] });
  expect(Object.keys(get().objectivePlans)).toEqual(["3"]);

  tell("objective_task_created", { objective_tasks: [link(2), link(3)] });
  tell("objective_task_deleted", { objective_tasks: [link(1)] });
  expect(get().objectiveTaskIdsInObjective).toEqual({ a: [2, 3] });
});
