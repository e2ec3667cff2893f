import { DepartmentClient } from "@/client/routes/organisation";
import { AppEventBus } from "@/common/appEventBus";
import type { User } from "@/records/organisation";
import { receiveDepartmentChildren, receiveDepartments } from "@/store/departments/actions";
import { checkoutEnterprise } from "@/store/enterprise/actions";
import { getCurrentEnterpriseId, getEnterpriseIds } from "@/store/enterprise/selectors";
import { receivedStaffsDetails } from "@/store/staffs/actions";
import { getStaffByUserId } from "@/store/staffs/selectors";
import { until } from "@/testing/connectToEvents";
import { connectToService } from "@/testing/connectToService";
import { makeStore } from "@/testing/makeStore";
import { makeStaff } from "@/testing/records";

import { removeEnterpriseAndResetComplete } from "./enterpriseEvents";
import { enterprises } from "../../../service/demo/people";
import type { WebsocketMessage } from "../eventFamily";
import { handleEvent } from "../handlerMap";
import { normalizeEvent } from "../normalizeEvent";

test("departments and staff follow events with null for empty lists and maps", async () => {
  const department = (id: number, parent_id = 1) => ({ id, parent_id, name: `${id}`, enterprise_id: "e1" });
  const nobody = { leaf: true, roles_map: null, member_ids: null };
  const root = { ...department(1, 0), leaf: true, roles_map: {}, member_ids: ["a", "b"] };
  const store = makeStore(
    { type: "RECEIVED_ME", data: { id: "me" } as User },
    checkoutEnterprise("e1"),
    receiveDepartments({ 1: root }),
    receiveDepartmentChildren(1, []),
    receivedStaffsDetails({ e1: { a: makeStaff({ user_id: "a" }), b: makeStaff({ user_id: "b" }) } }),
  );
  const dispatchEvent = (event: string, data: object) =>
    store.dispatch(
      handleEvent(normalizeEvent({ event, data: { enterprise_id: "e1", ...data } } as WebsocketMessage)),
    );
  const slice = () => store.getState().entities.departments;

  await dispatchEvent("department_created", { ...department(2), ...nobody });
  await dispatchEvent("department_created", { ...department(3), ...nobody });
  expect(slice().departmentToChildrenMappings[1]).toEqual([2, 3]);
  await dispatchEvent("staff_updated", {
    staff: { user_id: "a" },
    increased_departments: [{ ...department(2), ...nobody }],
    decreased_departments: null,
    to_manager_department_ids: null,
    to_member_department_ids: [2],
  });
  expect(slice().departments[2]?.member_ids).toEqual(["a"]);
  await dispatchEvent("department_updated", {
    department: { ...department(2), ...nobody },
    decrease_member_ids: null,
    increase_member_ids: null,
    to_root_member_ids: null,
  });
  expect(slice().departments[2]?.member_ids).toEqual([]);
  await dispatchEvent("department_removed", {
    id: 2,
    parent_id: 1,
    parent_leaf: false,
    descendant_ids: null,
    involved_user_ids: null,
    parent_added_member_ids: null,
  });
  expect(slice().departmentToChildrenMappings[1]).toEqual([3]);
  // The store does not know this department until it moves into a loaded list.
  await dispatchEvent("department_updated", {
    department: { ...department(4), ...nobody },
    origin_parent_department: { ...department(9), ...nobody },
  });
  expect(slice().departmentToChildrenMappings[1]).toEqual([3, 4]);
  expect(slice().departments[4]?.name).toBe("4");
  // The list of the new parent can still be loading.
  await dispatchEvent("department_updated", {
    department: { ...department(5, 9), ...nobody },
    origin_parent_department: { ...department(8), ...nobody },
  });
  expect(slice().departments[5]?.name).toBe("5");
  // Without its members, the record is incomplete and has to be loaded.
  const loaded = { ...department(6), leaf: true, roles_map: {}, member_ids: ["a"] };
  jest.spyOn(DepartmentClient, "getDepartment").mockResolvedValueOnce(loaded);
  await dispatchEvent("department_updated", {
    department: { ...department(6), leaf: true, roles_map: null },
    origin_parent_department: { ...department(9), ...nobody },
  });
  expect(slice().departmentToChildrenMappings[1]).toEqual([3, 4, 6]);
  await until(() => slice().departments[6]);
  await dispatchEvent("staffs_removed", { user_ids: { a: null, b: [1] } });
  const isGone = (id: string) => !!getStaffByUserId(store.getState(), id)?.delete_at;
  expect([isGone("a"), isGone("b")]).toEqual([true, true]);
});

test("when the current enterprise is removed, the oldest other one opens, or the user is asked for one", async () => {
  const { a: first, b: second } = enterprises;
  const service = await connectToService();
  await service.dev("POST /reset", { seed: "demo" });
  const store = await service.signIn("13800000001");
  const asked = jest.fn();
  AppEventBus.on("switch_to_complete_enterprise", asked);
  const remove = async (id: string) => {
    await store.dispatch(removeEnterpriseAndResetComplete(id));
    return [getCurrentEnterpriseId(store.getState()), getEnterpriseIds(store.getState())];
  };

  expect(await remove(first)).toEqual([second, [second]]);
  expect(asked).not.toHaveBeenCalled();
  expect(await remove(second)).toEqual(["", []]);
  expect(asked).toHaveBeenCalledTimes(1);

  await service.signIn("13800000001", store);
  expect(await remove(second)).toEqual([first, [first]]);

  // When the switch fails, the app restarts and asks the service again where the user belongs.
  await service.signIn("13800000001", store);
  const restarted = jest.fn();
  AppEventBus.on("RESTART_APP", restarted);
  await service.dev("POST /rules", { method: "PUT", path: "/users/last_enterprise/*", status: 500 });
  expect(await remove(first)).toEqual(["", [second]]);
  expect(restarted).toHaveBeenCalledTimes(1);
  expect(asked).toHaveBeenCalledTimes(1);
  await service.close();
});
