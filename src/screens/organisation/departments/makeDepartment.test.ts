import { loadDepartmentTree } from "@/actions/organisation/departments";
import { DepartmentClient } from "@/client/routes/organisation";
import { alert } from "@/navigation/alert";
import { getCurrentEnterpriseId } from "@/store/enterprise/selectors";
import { connectToService } from "@/testing/connectToService";

import { makeDepartment } from "./makeDepartment";

jest.mock("@/navigation/alert", () => ({ alert: jest.fn() }));

let service: Awaited<ReturnType<typeof connectToService>>;
beforeAll(async () => (service = await connectToService()));
afterAll(() => service.close());

test("a department whose creation got no answer is created only once", async () => {
  const store = await service.signIn("13800000001");
  const { data: root } = await store.dispatch(loadDepartmentTree(0));
  const enterprise_id = getCurrentEnterpriseId(store.getState());
  const create = () =>
    store.dispatch(makeDepartment({ enterprise_id, name: "新业务部", parent_id: root!.id, member_ids: [] }));

  const post = DepartmentClient.addDepartment;
  const add = jest.spyOn(DepartmentClient, "addDepartment");
  add.mockRejectedValueOnce(new Error("no connection"));
  expect(await create()).toBe(false);
  expect(alert).toHaveBeenLastCalledWith("添加失败");

  add.mockImplementationOnce(async (department) => {
    await post(department);
    throw new Error("the connection broke");
  });
  expect(await create()).toBe(true);
  expect(alert).toHaveBeenLastCalledWith("添加成功");

  expect(await create()).toBe(false);
  expect(alert).toHaveBeenLastCalledWith("部门名称已存在");
  expect((await store.dispatch(loadDepartmentTree(0))).data?.children).toHaveLength(1);
});
