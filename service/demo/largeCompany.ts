/** A company of 300 people in 40 departments, with hard cases for lists: long names, no pictures, no members. */
import type { Id } from "@/records/common";

import { seedHours } from "./hours";
import { enterprises, join, who } from "./people";
import { at } from "./work";
import { data, staffsOf } from "../core/data";
import { createDepartment, rootOf } from "../routes/organisation/departments";
import { createTask } from "../routes/work/tasks";

const surnames = [..."赵钱孙李周吴郑王冯陈褚卫蒋沈韩杨朱秦尤许何吕施张"];
const given = [
  "志远",
  "静怡",
  "浩然",
  "佳慧",
  "俊杰",
  "思远",
  "婉清",
  "海峰",
  "若溪",
  "承志",
  "美玲",
  "宇航",
  "可欣",
];
const fields = ["华东", "华南", "华北", "西南", "海外", "研发", "产品", "运营"];
const works = ["销售", "服务", "质量", "培训"];
const duties = ["工程师", "设计师", "运营专员", "销售经理", "高级解决方案架构师兼客户成功负责人"];

export function seedLargeCompany(size = 300, departments = 40): void {
  const enterprise_id = enterprises.a;
  const root = rootOf(enterprise_id);
  root.roles_map = { Manager: who.wangwu, Hrg: who.hanmeimei };

  const staff: Id[] = [];
  for (let i = 0; i < size - 5; i++) {
    const name = `${surnames[i % surnames.length]}${given[Math.floor(i / surnames.length) % given.length]}`;
    const values = { duty: duties[i % duties.length], no: String(i + 6).padStart(4, "0") };
    const nickname = i % 40 === 3 ? "负责华东大区重点客户的资深同学" : "";
    const id = join(enterprise_id, `staff${i + 1}`, name, { ...values, nickname });
    if (i % 10 === 4) data.staffs.get(enterprise_id + id)!.avatar = { id: "", small: "", large: "" };
    staff.push(id);
  }

  // Eight departments are directly below the root, the others below these. The last one is empty.
  const tops: number[] = [];
  const share = Math.floor(staff.length / departments);
  for (let i = 1; i < departments; i++) {
    const isTop = i <= fields.length;
    const field = fields[(i - 1) % fields.length]!;
    const name = isTop
      ? `${field}事业部`
      : `${field}${works[Math.floor(i / fields.length) - 1] ?? `${i} 组`}部`;
    const [manager_id, ...member_ids] = i === departments - 1 ? [] : staff.splice(0, share);
    const parent_id = isTop ? root.id : tops[(i - 1) % fields.length]!;
    const created = createDepartment({ enterprise_id, name, parent_id, manager_id, member_ids });
    if (isTop) tops.push(created.id);
  }
  const longName = "客户体验与售后服务质量持续改进联合工作委员会办公室";
  createDepartment({ enterprise_id, name: longName, parent_id: root.id, member_ids: [who.lisi, who.lilei] });
  root.member_ids = [who.lisi, who.lilei, who.fengsi, ...staff];

  // A month of work for everybody, below one project.
  const people = staffsOf(enterprise_id).map(({ user_id }) => user_id);
  const project = createTask({
    enterprise_id,
    name: "年度交付",
    module: "Projects",
    type: "Project",
    creator_id: who.wangwu,
    admin_ids: [who.wangwu],
  });
  people.forEach((id, i) => {
    const days = { begin_at: at((i % 20) - 12, 9), end_at: at((i % 20) - 12 + (i % 9), 18) };
    const others = [people[(i + 7) % people.length]!];
    const status = i % 3 ? ({ status: "InProgress", status_ex: "进行中" } as const) : {};
    createTask(
      {
        enterprise_id,
        name: `第${i + 1}项交付`,
        creator_id: id,
        admin_ids: [id],
        participant_ids: others,
        ...days,
        ...status,
      },
      [project.id],
    );
  });
  seedHours();
}
