import { loadObjectiveByYear } from "@/actions/work/objectives";
import { close } from "@/realtime/socket";
import type { Id } from "@/records/common";
import type { Post } from "@/records/messaging";
import type { ObjectiveInfo } from "@/records/objectives";
import { getObjective, getYearObjectiveIds } from "@/store/objectives/selectors";
import { connectToEvents } from "@/testing/connectToEvents";

import { fixedId } from "../core/data";

jest.mock("@/constants/general", () => ({ ...jest.requireActual("@/constants/general"), SECOND: 20 }));

const [wangwu, lisi] = ["wangwu", "lisi"].map(fixedId) as [Id, Id];
const year = new Date().getFullYear();
const period = { begin_at: new Date(year, 0, 1).getTime(), end_at: new Date(year + 1, 0, 1).getTime() - 1 };

let service: Awaited<ReturnType<typeof connectToEvents>>;
let other: Awaited<ReturnType<typeof service.signInOnOtherDevice>>;
beforeAll(async () => {
  service = await connectToEvents();
  other = await service.signInOnOtherDevice("13800000001");
});
afterAll(() => service.close());

async function create(name: string, admin_member_id: Id, parent_ids: Id[] = []) {
  const objective = { name, enterprise_id: fixedId("shilikeji"), unit: "吨", ...period };
  const { id } = await other<ObjectiveInfo>("POST /objectives", { objective, admin_member_id, parent_ids });
  return id;
}

test("an objective and its sums reach a member who sees only one of its parents, or none", async () => {
  const store = await service.signIn("13800000002");
  const unseen = await create("华北", wangwu);
  const seen = await create("全国", lisi);
  const self = await service.signInOnOtherDevice("13800000002");
  await self(`POST /channels/${seen}/members`, [wangwu]);
  await store.dispatch(loadObjectiveByYear(year));
  await service.follow(store);

  const handedOver = await create("天津", lisi, [unseen]);
  const summed = await create("河北", wangwu, [unseen, seen]);
  await other(`PUT /objectives/${summed}/finished_amount`, { finished_amount: 5 });
  await service.waitForResponses(store);
  expect(getYearObjectiveIds(store.getState(), year)).toEqual([seen, handedOver]);
  for (const [unit, sum] of [
    ["车", 0],
    ["吨", 5],
  ] as const) {
    await other(`PUT /objectives/${unseen}/unit`, { unit });
    await service.waitForResponses(store);
    expect(getObjective(store.getState(), seen)?.finished_amount).toBe(sum);
  }
  store.dispatch(close());
});

test("an objective loses its sum when its unit changes, and regains it with the old unit", async () => {
  const top = await create("华东", wangwu);
  const middle = await create("江苏", wangwu, [top]);
  const low = await create("南京", wangwu, [middle]);
  await other(`PUT /objectives/${low}/finished_amount`, { finished_amount: 7 });
  const store = await service.signIn("13800000001");
  await store.dispatch(loadObjectiveByYear(year));
  await service.follow(store);
  for (const [unit, expected] of [
    ["车", { aggregate: false, finished_amount: 0 }],
    ["吨", { aggregate: true, finished_amount: 7 }],
  ] as const) {
    await other(`PUT /objectives/${middle}/unit`, { unit });
    await service.waitForResponses(store);
    expect(getObjective(store.getState(), middle)).toMatchObject(expected);
  }
  store.dispatch(close());
  const lines = await other<Post[]>(`GET /channels/${top}/posts/0/before/2`);
  expect(lines.map(({ props }) => [props.old_finished_amount, props.finished_amount])).toEqual([
    [0, 7],
    [7, 0],
  ]);
});
