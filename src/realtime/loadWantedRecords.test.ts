import { getStaffByUserId } from "@/store/staffs/selectors";
import { connectToEvents, until, wait } from "@/testing/connectToEvents";

import { loadWantedRecords } from "./loadWantedRecords";
import { close } from "./socket";
import { who } from "../../service/demo/people";

jest.mock("@/constants/general", () => ({ ...jest.requireActual("@/constants/general"), SECOND: 20 }));

test("repeated events about an unknown user do not flood a failing service", async () => {
  const service = await connectToEvents();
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
  await service.close();
});
