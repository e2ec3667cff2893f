import { loadStaffViewsIfNeed } from "@/actions/organisation/staffs";
import { StaffClient } from "@/client/routes/organisation";
import { alert } from "@/navigation/alert";
import { getCurrentUserId } from "@/store/users/selectors";
import { connectToService } from "@/testing/connectToService";

import { dismissPeople } from "./dismissPeople";

jest.mock("@/navigation/alert", () => ({ alert: jest.fn() }));

let service: Awaited<ReturnType<typeof connectToService>>;
beforeAll(async () => (service = await connectToService()));
afterAll(() => service.close());

test("a dismissal skips members who have already left", async () => {
  const store = await service.signIn("13800000001");
  const [lisi, lilei] = ["lisi", "lilei"].map((name) => name.padEnd(26, "x")) as [string, string];
  await store.dispatch(loadStaffViewsIfNeed([lisi, lilei]));
  const dismiss = (...ids: string[]) => store.dispatch(dismissPeople(ids, null));

  const send = StaffClient.dismissStaffs;
  const dismissSpy = jest.spyOn(StaffClient, "dismissStaffs");
  dismissSpy.mockRejectedValueOnce(new Error("no connection"));
  expect(await dismiss(lisi)).toBe(false);
  expect(alert).toHaveBeenLastCalledWith("离职员工失败");

  dismissSpy.mockImplementationOnce(async (...args) => {
    await send(...args);
    throw new Error("the connection broke");
  });
  expect(await dismiss(lisi)).toBe(true);
  expect(alert).toHaveBeenLastCalledWith("离职员工成功");

  expect(await dismiss(lisi, lilei)).toBe(true);
  expect(dismissSpy.mock.lastCall?.[1]).toEqual({ user_ids: [lilei], inheritor_ids: null });

  expect(await dismiss(getCurrentUserId(store.getState()))).toBe(false);
  expect(alert).toHaveBeenLastCalledWith("当前用户是唯一的管理员，不能被离职。");
});
