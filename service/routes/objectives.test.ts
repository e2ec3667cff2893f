/** @jest-environment node */
import { loadObjectiveByYear } from "@/actions/work/objectives";
import type { Id } from "@/records/common";
import type { ObjectiveInfo } from "@/records/objectives";
import { getObjective, getYearObjectiveIds } from "@/store/objectives/selectors";
import { connectToEvents } from "@/testing/connectToEvents";

import { fixedId } from "../core/data";

jest.mock("@/constants/general", () => ({ ...jest.requireActual("@/constants/general"), SECOND: 20 }));

const [wangwu, lisi] = ["wangwu", "lisi"].map(fixedId) as [Id, Id];
const year = new Date().getFullYear();
const period = { begin_at: new Date(year, 0, 1).getTime(), end_at: new Date(year + 1, 0, 1).getTime() - 1 };

test("whoever sees one of an objective's parents, or none, hears of it and of its sums", async () => {
  const service = await connectToEvents();
  const store = await service.signIn("13800000002");
  const other = await service.elsewhere("13800000001");
  const create = async (name: string, admin_member_id: Id, parent_ids: Id[] = []) => {
    const objective = { name, enterprise_id: fixedId("shilikeji"), unit: "吨", ...period };
    const { id } = await other<ObjectiveInfo>("POST /objectives", { objective, admin_member_id, parent_ids });
    return id;
  };
  const unseen = await create("华北", wangwu);
  const seen = await create("全国", lisi);
  const self = await service.elsewhere("13800000002");
  await self(`POST /channels/${seen}/members`, [wangwu]);
  await store.dispatch(loadObjectiveByYear(year));
  await service.follow(store);

  const handedOver = await create("天津", lisi, [unseen]);
  const summed = await create("河北", wangwu, [unseen, seen]);
  await other(`PUT /objectives/${summed}/finished_amount`, { finished_amount: 5 });
  await service.settle(store);
  expect(getYearObjectiveIds(store.getState(), year)).toEqual([seen, handedOver]);
  for (const [unit, sum] of [
    ["车", 0],
    ["吨", 5],
  ] as const) {
    await other(`PUT /objectives/${unseen}/unit`, { unit });
    await service.settle(store);
    expect(getObjective(store.getState(), seen)?.finished_amount).toBe(sum);
  }
  await service.close();
});
