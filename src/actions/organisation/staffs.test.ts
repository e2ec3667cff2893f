import { getStaffByUserId } from "@/store/staffs/selectors";
import { connectToService } from "@/testing/connectToService";

import { loadStaffViewsIfNeed } from "./staffs";
import { who } from "../../../service/demo/people";

jest.mock("@/constants/general", () => ({ ...jest.requireActual("@/constants/general"), SECOND: 20 }));

test("people who could not be loaded appear as soon as the service answers again", async () => {
  const service = await connectToService();
  const store = await service.signIn("13800000001");
  await service.dev("POST /rules", { path: "/enterprises/*/staffs/list", status: 503, times: 3 });
  const loaded = new Promise<void>((resolve) =>
    store.subscribe(() => getStaffByUserId(store.getState(), who.lisi) && resolve()),
  );
  expect((await store.dispatch(loadStaffViewsIfNeed([who.lisi]))).error?.status_code).toBe(503);
  await loaded;
  await service.close();
});
