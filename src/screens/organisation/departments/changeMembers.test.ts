import { loadDepartmentTree } from "@/actions/organisation/departments";
import { DepartmentClient } from "@/client/routes/organisation";
import { alert } from "@/navigation/alert";
import * as nav from "@/navigation/nav";
import { decreaseDepartmentMembers } from "@/store/departments/actions";
import { connectToService } from "@/testing/connectToService";
import type { Picker } from "@/ui/pickers/openPicker";

import { changeMembers } from "./changeMembers";

jest.mock("@/navigation/alert", () => ({ alert: jest.fn() }));

let service: Awaited<ReturnType<typeof connectToService>>;
beforeAll(async () => (service = await connectToService()));
afterAll(() => service.close());

const noScreen = async () => ({ default: () => null });
const topPicker = () => {
  const { props } = nav.getTree().layers.at(-1)!.stacks[0]!.entries[0]!;
  return (props as { picker: Picker }).picker;
};
const wait = () => new Promise((resolve) => setTimeout(resolve, 20));

test("only members still in the department are moved, and the result is shown after cancelling", async () => {
  const screens = { Root: noScreen, DepartmentMembers: noScreen, SelectDepartment: noScreen };
  nav.provideScreens(
    screens,
    ({ children }) => children,
    () => {},
  );
  await nav.setRoot("root", [{ id: "root", entries: [nav.makeEntry("Root")] }]);
  const store = await service.signIn("13800000001");
  const { data: root } = await store.dispatch(loadDepartmentTree(0));
  const rootId = root!.id;
  const [lisi, lilei] = ["lisi", "lilei"].map((name) => name.padEnd(26, "x")) as [string, string];
  const send = jest.spyOn(DepartmentClient, "moveDepartmentMembers");

  void store.dispatch(changeMembers(rootId, "move"));
  const members = topPicker();
  await members.confirm();
  expect(alert).toHaveBeenLastCalledWith("请选择成员");
  members.choose({ id: lisi, value: "李四" });
  store.dispatch(decreaseDepartmentMembers(rootId, [lisi]));
  await members.confirm();
  expect(alert).toHaveBeenLastCalledWith("所选成员已不在该部门");

  members.choose({ id: lilei, value: "李雷" });
  void members.confirm();
  await wait();
  let answer = () => {};
  send.mockImplementationOnce(() => new Promise((resolve) => (answer = () => resolve({ status: "OK" }))));
  const target = topPicker();
  target.choose({ id: rootId, value: "总部" });
  expect(send.mock.lastCall).toEqual([rootId, rootId, [lilei]]);
  target.cancel();
  answer();
  await wait();
  expect(alert).toHaveBeenLastCalledWith("成员移动成功", "", expect.anything());
  expect(topPicker()).toBe(members);
});
