import { checkoutEnterprise } from "@/actions/organisation/enterprises";
import { getStaffByUserId } from "@/store/staffs/selectors";
import { connectToEvents, until, wait } from "@/testing/connectToEvents";

import { loadWantedRecords } from "./loadWantedRecords";
import { close } from "./socket";
import { fixedId } from "../../service/core/data";
import { who } from "../../service/demo/people";

jest.mock("@/constants/general", () => ({ ...jest.requireActual("@/constants/general"), SECOND: 20 }));

let service: Awaited<ReturnType<typeof connectToEvents>>;
beforeAll(async () => {
  service = await connectToEvents();
});
afterAll(() => service.close());

test("repeated events about an unknown user do not flood a failing service", async () => {
  const store = await service.signIn("13800000001");
  await service.follow(store);
  const path = "/enterprises/*/staffs/list";
  await service.dev("POST /rules", { path, status: 500, times: 1000 });
  for (let event = 0; event < 50; event++) {
    store.dispatch(loadWantedRecords({ needLoadMemberIds: [who.fengsi] }));
    await wait(10);
  }
  expect((await service.dev<unknown[]>(`GET /requests?path=${path}`)).length).toBeLessThan(10);
  await service.dev("DELETE /rules");
  await until(() => getStaffByUserId(store.getState(), who.fengsi));
  store.dispatch(close());
});

test("unread totals that wait for a slow request are also loaded after a switch to another enterprise", async () => {
  await service.dev("POST /reset", { seed: "demo" });
  const store = await service.signIn("13800000001");
  const path = "/enterprises/posts/summaries";
  await service.dev("POST /rules", { path, hold: "totals", times: 1 });
  const loadTotals = () =>
    store.dispatch(loadWantedRecords({ totalsOfEnterpriseIds: [fixedId("shilikeji")] }));
  loadTotals();
  await service.waitForRequests(path);
  loadTotals();
  await store.dispatch(checkoutEnterprise(fixedId("yuanshansheji")));
  await service.dev("POST /rules/totals/release");
  await service.waitForRequests(path, 2);
});
