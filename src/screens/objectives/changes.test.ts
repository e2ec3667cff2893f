import { loadObjectiveByYear } from "@/actions/work/objectives";
import { Client1 } from "@/client/client1";
import { alert } from "@/navigation/alert";
import { showOperateResult } from "@/navigation/helpers";
import { getObjective } from "@/store/objectives/selectors";
import type { AppStore } from "@/store/types";
import { setCurrentYear } from "@/store/views/actions";
import { connectToService } from "@/testing/connectToService";

import { createObjectiveByName, removeObjective } from "./changes";
import { fixedId } from "../../../service/core/data";

jest.mock("@/navigation/alert");
jest.mock("@/navigation/helpers");

const year = new Date().getFullYear();
let service: Awaited<ReturnType<typeof connectToService>>;
let store: AppStore;

beforeAll(async () => {
  service = await connectToService();
  await service.dev("POST /reset", { seed: "demo" });
  store = await service.signIn("13800000001");
  store.dispatch(setCurrentYear(String(year)));
  await store.dispatch(loadObjectiveByYear(year));
});
afterAll(() => service.close());

const get = (key: string) => getObjective(store.getState(), fixedId(key))!;

it("creates a root for the whole year, and a child with its parent's period and unit", async () => {
  const create = async (parentId: string) => {
    await service.dev("DELETE /requests");
    await store.dispatch(createObjectiveByName("新目标", parentId));
    return (await service.waitForRequests("/objectives"))[0]?.body;
  };
  const begin_at = new Date(year, 0, 1).getTime();
  expect(await create("")).toMatchObject({
    objective: { begin_at, end_at: new Date(year + 1, 0, 1).getTime() - 1 },
    parent_ids: [],
  });
  const parent = get("revenuefirst");
  expect(await create(parent.id)).toMatchObject({
    objective: { begin_at, end_at: new Date(year, 6, 1).getTime() - 1, unit: "万元" },
    parent_ids: [parent.id],
    previous_id: fixedId("keyaccounts"),
  });
});

it.each([
  ["with children", "revenue", ["不能删除目标：", expect.stringContaining("子目标")]],
  ["that a formula refers to", "apps", ["确定删除此目标吗？", expect.stringContaining("计算公式")]],
  ["that nothing refers to", "keyaccounts", ["确定删除此目标吗？", ""]],
])("shows the right alert when the user deletes an objective %s", async (_, key, texts) => {
  await store.dispatch(removeObjective(get(key)));
  expect(alert).toHaveBeenLastCalledWith(...texts, expect.anything());
});

it("reports a failed deletion when the objective's references cannot be loaded", async () => {
  await service.dev("POST /rules", { path: "/objective_calc_ref/**", status: 500 });
  jest.mocked(alert).mockClear();
  await store.dispatch(removeObjective(get("apps")));
  expect(alert).not.toHaveBeenCalled();
  expect(showOperateResult).toHaveBeenLastCalledWith(false, "目标删除失败");
});

it("creates an objective once when it is sent again after a lost answer", async () => {
  const { createObjective } = Client1;
  const send = jest.spyOn(Client1, "createObjective").mockImplementationOnce(async (...body) => {
    await createObjective(...body);
    await service.dev("POST /rules", { path: "/enterprises/*/objectives/tree/**", drop: true });
    throw new Error("The answer was lost.");
  });
  expect(await store.dispatch(createObjectiveByName("只要一个", ""))).toBeUndefined();
  expect(await store.dispatch(createObjectiveByName("只要一个", ""))).toBeTruthy();
  expect(send).toHaveBeenCalledTimes(1);
});
