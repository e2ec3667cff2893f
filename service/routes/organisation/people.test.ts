import type { DepartmentView, Invite, StaffView } from "@/records/organisation";
import { connectToEvents } from "@/testing/connectToEvents";

import { fixedId } from "../../core/data";

const company = `/enterprises/${fixedId("shilikeji")}`;
const [wangwu, lisi] = ["13800000001", "13800000002"];

let service: Awaited<ReturnType<typeof connectToEvents>>;
beforeAll(async () => (service = await connectToEvents()));
afterAll(() => service.close());
beforeEach(() => service.dev("POST /reset", { seed: "small" }));

const staffsOf = async (phone: string) => {
  const ask = await service.signInOnOtherDevice(phone);
  const ids = ["wangwu", "lisi"].map(fixedId);
  return ask<StaffView[]>(`POST ${company}/staffs/list`, ids);
};

test.each([
  ["a member changes their own name", lisi, 1, { username: "李小四" }, undefined],
  ["a member changes their own staff number", lisi, 1, { no: "7" }, "invalid_authority"],
  ["a member changes a colleague's name", lisi, 0, { username: "王小五" }, "invalid_authority"],
  ["an administrator changes a colleague's duty", wangwu, 1, { duty: "主管" }, undefined],
  [
    "an unknown department",
    wangwu,
    1,
    { no: "7", departments: [{ department_id: 99, role: "Member" }] },
    "invalid_department_id",
  ],
])("a staff record accepts only permitted changes: %s", async (_, phone, index, change, refusal) => {
  const before = await staffsOf(phone);
  const ask = await service.signInOnOtherDevice(phone);
  const reply = await ask<{ id?: string }>(`PUT ${company}/staffs/${before[index]!.id}/single`, change);
  expect(reply.id).toBe(refusal);
  const after = await staffsOf(phone);
  expect(JSON.stringify(after) === JSON.stringify(before)).toBe(!!refusal);
});

test("a manager who is replaced remains a member of the department", async () => {
  const ask = await service.signInOnOtherDevice(wangwu);
  const loadRoot = () => ask<DepartmentView>(`GET ${company}/departments/0`);
  const departments = [{ department_id: (await loadRoot()).id, role: "Manager" }];
  const [manager, successor] = await staffsOf(wangwu);
  for (const { id } of [manager!, successor!]) await ask(`PUT ${company}/staffs/${id}/full`, { departments });
  const { roles_map, member_ids } = await loadRoot();
  expect(roles_map.Manager).toBe(successor!.user_id);
  expect(member_ids).toContain(manager!.user_id);
});

test("an administrator's rights begin and end with the role", async () => {
  const ask = await service.signInOnOtherDevice(lisi);
  const [boss] = await staffsOf(lisi);
  const refusals = [];
  for (const roles of [["Admin"], ["Member"]]) {
    const [enterprise_id, user_id] = ["shilikeji", "lisi"].map(fixedId);
    await service.dev("PUT /roles", { enterprise_id, user_id, roles });
    const reply = await ask<{ id?: string }>(`PUT ${company}/staffs/${boss!.id}/single`, { duty: "顾问" });
    refusals.push(reply.id);
  }
  expect(refusals).toEqual([undefined, "invalid_authority"]);
});

test("an invitation cannot make its recipient an administrator", async () => {
  const [member, invited] = [
    await service.signInOnOtherDevice(lisi),
    await service.signInOnOtherDevice("13800000005"),
  ];
  const role = "Admin";
  await member(`POST ${company}/invites`, [
    { username: "周一", phone: "13800000005", start: { role }, role },
  ]);
  const [invite] = await invited<Invite[]>("GET /invites");
  await invited(`PUT /invites/${invite!.id}/accepted`);
  const admins = await invited<StaffView[]>(`GET ${company}/staffs/admins`);
  expect(admins.map(({ name }) => name)).toEqual(["王五"]);
});

test("a second invitation replaces the first; only administrators can rename the company", async () => {
  const ask = await service.signInOnOtherDevice(lisi);
  const invite = (username: string, phone: string) =>
    ask<{ id?: string }>(`POST ${company}/invites`, [{ username, phone }]);
  await invite("吴二", "13800000006");
  await invite("吴小二", "13800000006");
  expect((await invite("王五", wangwu)).id).toBe("existed_staff");
  const open = await ask<Invite[]>(`GET ${company}/invites`);
  expect(open.map(({ props }) => props.username)).toEqual(["吴小二"]);

  expect((await ask<{ id?: string }>(`PUT ${company}/single`, { short_name: "新" })).id).toBe(
    "invalid_authority",
  );
});
