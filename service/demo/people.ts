/** Accounts, enterprises, staff, departments, invitations. */
import type { Id } from "@/records/common";
import type { DataMeta, FieldValueRuleType } from "@/records/definitions";
import type { StaffView } from "@/records/organisation";

import { companyChat, data, fixedId, memberKey } from "../core/data";
import { avatarFor, logoFor } from "../core/pictures";
import { createAccount } from "../routes/account/accounts";
import { createDepartment, rootOf } from "../routes/organisation/departments";
import { addStaff, createEnterprise } from "../routes/organisation/enterprises";
import { createInvite } from "../routes/organisation/invites";
import { field, required } from "../routes/work/definitions";

export const day = 24 * 3600_000;

/** The named accounts; everybody signs in with "demo1234". */
const accounts = [
  ["wangwu", "王五", "13800000001", ""],
  ["lisi", "李四", "13800000002", ""],
  ["hanmeimei", "韩梅梅", "13800000003", "en"],
  ["lilei", "李雷", "13800000004", "ja"],
  ["zhouyi", "周一", "13800000005", ""],
  ["wuer", "吴二", "13800000006", ""],
  ["zhengsan", "郑三", "13800000007", "sv_SE"],
  ["fengsi", "冯四", "13800000008", ""],
] as const;

type Name = (typeof accounts)[number][0];
export const who = Object.fromEntries(accounts.map(([id]) => [id, fixedId(id)])) as Record<Name, Id>;

export const enterprises = {
  a: fixedId("shilikeji"),
  b: fixedId("yuanshansheji"),
  c: fixedId("qingheshipin"),
};

export const chats = {
  a: fixedId("shilikejichat"),
  b: fixedId("yuanshanshejichat"),
  c: fixedId("qingheshipinchat"),
};

export function seedAccounts(): void {
  for (const [id, , phone, locale] of accounts) {
    const account = createAccount(phone, "demo1234", fixedId(id), locale);
    account.identities.push(`linked-${phone}`);
  }
}

/** Adds a member to an enterprise. People without a named account get one that nobody signs in to. */
export function join(enterpriseId: Id, id: string, name: string, values: Partial<StaffView> = {}): Id {
  const userId = fixedId(id);
  if (!data.accounts.has(userId))
    createAccount(`137${String(data.accounts.size).padStart(8, "0")}`, "", userId);
  const avatar = avatarFor(name, fixedId(`${enterpriseId.slice(0, 4)}${id}`));
  const staff = addStaff(enterpriseId, userId, { name, ...values, avatar });
  staff.avatar_manual = false;
  const { props } = data.accounts.get(userId)!.user;
  props.last_enterprise_id ||= enterpriseId;
  return userId;
}

const nameOf = (id: Name) => accounts.find(([key]) => key === id)![1];

const common = { email: "", land_line: "0571-88000000" };

const rule = (type: FieldValueRuleType, value: number) => ({ type, value, modifiable: true });

/** The fields that this company has added to its staff records. */
const staffFields = [
  field("years", "工作年限", "Number", {
    value_rules: [rule("max", 99.5)],
    props: { unit: "年", precision: 1 },
  }),
  field("desk", "工位号", "Number", { value_rules: [rule("min", 10)] }),
  field("strengths", "专长", "Text", {
    value_rules: [required, rule("minLength", 2), rule("maxLength", 20)],
  }),
  field("introduction", "自我介绍", "Text", { form_type: "LongText" }),
  field("office", "办公地点", "Select", {
    props: { options: ["杭州", "上海", "成都"].map((city) => ({ value: city, label: city })) },
  }),
  field("regular_at", "转正日期", "Date"),
];

/** Creates the first company with the five members that every test can rely on. */
export function seedCompany(): void {
  createEnterprise(
    who.wangwu,
    {
      full_name: "示例科技有限公司",
      short_name: "示例科技",
      area_code: "330106",
      address: "文三路 100 号",
      phone: "0571-88000000",
      domain: "www.example.com",
      industry_code: "010101",
    },
    enterprises.a,
    chats.a,
  );
  data.enterprises.get(enterprises.a)!.logo = logoFor("示例科技", fixedId("logoshili"));
  const isOwn = ({ enterprise_id, module }: DataMeta) =>
    enterprise_id === enterprises.a && module === "Staffs";
  data.metas.find(isOwn)!.fields.push(...staffFields);
  const joined = Date.now() - 900 * day;
  const members: [Name, Partial<StaffView>][] = [
    ["wangwu", { role: "Admin", duty: "总经理", no: "001", email: "wangwu@example.com" }],
    ["lisi", { duty: "产品经理", no: "002", email: "lisi@example.com" }],
    ["hanmeimei", { duty: "研发总监", no: "003", sex: "Female", email: "hanmeimei@example.com" }],
    [
      "lilei",
      {
        duty: "前端工程师",
        no: "004",
        nickname: "小李",
        email: "lilei@example.com",
        props: { years: 6.5, strengths: "动画与性能", office: "杭州", regular_at: joined },
      },
    ],
    ["fengsi", { duty: "测试工程师", no: "005" }],
  ];
  members.forEach(([id, values], i) => {
    join(enterprises.a, id, nameOf(id), { ...common, join_at: joined + i * 60 * day, ...values });
  });
  rootOf(enterprises.a).member_ids = members.map(([id]) => who[id]);
  data.reviewDuties.set(enterprises.a, ["提交季度自评", "确认目标权重", "评价协作同事"]);
}

const withLin =
  "林晓彤 林子涵 林建国 林雨桐 林志远 林静怡 林浩然 林佳慧 林俊杰 林思远 林婉清 林嘉欣 林海峰 林若溪 林承志 林美玲 林宇航 林清扬 林可欣 林向东 陈林 王林峰 张雨林 赵晓林 黄林娜 周林涛 吴森林 徐林燕 孙林辉 朱林芳 马林波 胡林静 郭林凯 何林悦 高林强 罗林霞 郑林松 梁林月 谢林峰 宋林琪 唐林宇 许林慧 邓林川 韩林雪 曾林".split(
    " ",
  );
const others = "陈晨 赵敏 孙悦 钱程 刘洋 杨帆 黄蓉 何平 沈倩 顾言".split(" ");
const duties = ["工程师", "高级工程师", "设计师", "运营专员", "销售经理", "人事专员", "财务专员", "客服专员"];

/** Creates the other members of the first company, its departments, and two more companies. */
export function seedOrganisation(): void {
  const staff = [...withLin, ...others].map((name, i) =>
    join(enterprises.a, `staff${i + 1}`, name, {
      ...common,
      duty: duties[i % duties.length],
      no: String(i + 6).padStart(3, "0"),
      sex: /[娜燕芳静悦霞月琪慧雪怡彤桐清欣溪玲敏蓉倩]/.test(name) ? "Female" : "Male",
      join_at: Date.now() - (800 - i * 12) * day,
    }),
  );
  for (const id of staff.slice(-2)) leave(enterprises.a, id);
  seedDepartments(staff.slice(0, -2));

  createEnterprise(
    who.wangwu,
    { full_name: "远山设计工作室", short_name: "远山设计" },
    enterprises.b,
    chats.b,
  );
  data.enterprises.get(enterprises.b)!.logo = logoFor("远山设计", fixedId("logoyuanshan"));
  const root = rootOf(enterprises.b);
  const surnames = [..."赵钱孙李周吴郑王冯陈褚卫蒋沈韩杨朱秦尤许何吕施张孔曹严华金魏陶姜"];
  const given = ["思齐", "明哲", "安然", "一诺", "知远", "书瑶", "景行", "子墨"];
  join(enterprises.b, "designer0", "沈知秋", { role: "Admin", duty: "创始人", sex: "Female" });
  root.roles_map.Manager = fixedId("designer0");
  join(enterprises.b, "wangwu", "王五", { duty: "顾问" });
  for (let i = 1; i < 229; i++) {
    const name = `${surnames[i % surnames.length]}${given[Math.floor(i / surnames.length)]}`;
    join(enterprises.b, `designer${i}`, name, { duty: "设计师" });
  }
  root.member_ids = data.channels.get(chats.b)!.member_ids.filter((id) => id !== root.roles_map.Manager);

  createEnterprise(
    who.zhengsan,
    { full_name: "青禾食品有限公司", short_name: "青禾食品" },
    enterprises.c,
    chats.c,
  );
  join(enterprises.c, "zhengsan", "郑三", { role: "Admin", duty: "厂长" });
  join(enterprises.c, "worker1", "田苗", { duty: "质检员", sex: "Female" });

  createInvite(enterprises.a, "吴二", "13800000006", {}, fixedId("invitea"));
  createInvite(enterprises.b, "吴二", "13800000006", {}, fixedId("inviteb"));
  createInvite(enterprises.a, "蒋小满", "13900000000", {}, fixedId("invitenew"));
}

function leave(enterpriseId: Id, userId: Id): void {
  data.staffs.get(memberKey(enterpriseId, userId))!.delete_at = Date.now() - 20 * day;
  const chat = companyChat(enterpriseId)!;
  chat.member_ids = chat.member_ids.filter((id) => id !== userId);
}

function seedDepartments(staff: Id[]): void {
  const enterprise_id = enterprises.a;
  const root = rootOf(enterprise_id);
  root.roles_map.Manager = who.wangwu;
  const part = (from: number, to: number) => staff.slice(from, to);
  const under = (parent_id: number, name: string, manager_id?: Id, member_ids: Id[] = [], hrg_id?: Id) =>
    createDepartment({ enterprise_id, name, parent_id, manager_id, member_ids, hrg_id }).id;
  const research = under(root.id, "研发中心", who.hanmeimei, [who.fengsi, ...part(0, 6)], staff[50]);
  under(research, "前端组", staff[6], [who.lilei, ...part(7, 14)]);
  under(research, "后端组", staff[14], part(15, 24));
  under(root.id, "产品设计部", staff[24], [who.lisi, ...part(25, 34)]);
  under(root.id, "市场销售部", staff[34], part(35, 50));
  under(root.id, "战略规划部");
  root.member_ids = part(50, staff.length);
}
