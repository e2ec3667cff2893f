/** Definitions, tasks, objectives and reminders of the first company. */
import { sliceObjectivePlans } from "@/domain/objectivePlans";
import { HOUR_OPTIONS } from "@/domain/repeatRules";
import type { Id, Ms } from "@/records/common";
import type { DataMeta } from "@/records/definitions";
import type { RepeatRule } from "@/records/notices";
import type { ObjectiveInfo, ObjectivePlan } from "@/records/objectives";
import type { Task } from "@/records/tasks";

import { chats, day, enterprises, who } from "./people";
import { data, fixedId, nextNumber } from "../core/data";
import { createObjective } from "../routes/objectives";
import { menuFor, saveFilter } from "../routes/system/entrances";
import { field, required, statusGroup, workDefinition, workFields } from "../routes/work/definitions";
import { createNotice, nextTime, createSendings } from "../routes/work/notices";
import { createTask } from "../routes/work/tasks";

const enterprise_id = enterprises.a;

const midnight = () => new Date().setHours(0, 0, 0, 0);
/** A time on a day counted from today. */
export const at = (days: number, hour = 0, minute = 0): Ms =>
  midnight() + days * day + hour * 3600_000 + minute * 60_000;

export function seedDefinitions(): void {
  const bugStatuses = [
    statusGroup("Init", "未开始", [
      ["待确认", "#86909C"],
      ["已确认", "#A871E3"],
    ]),
    statusGroup("InProgress", "进行中", [
      ["修复中", "#3D7EFF"],
      ["待验证", "#14C9C9"],
      ["验证中", "#FF9A2E"],
    ]),
    statusGroup("Finished", "已完成", [
      ["已关闭", "#00B42A"],
      ["不予修复", "#C9CDD4"],
    ]),
  ];
  const versions = ["2.0", "2.1", "3.0"].map((value) => ({ value, label: value }));
  const custom = [
    field("environment", "出现环境", "Text"),
    field("steps_text", "复现步骤", "Text", { form_type: "LongText" }),
    field("times", "复现次数", "Number", {
      value_rules: [
        { type: "min", value: 1, modifiable: true },
        { type: "max", value: 10, modifiable: true },
      ],
    }),
    field("version", "所属版本", "Select", { value_rules: [required], props: { options: versions } }),
    field("platforms", "影响平台", "MultiSelect", {
      props: { options: ["安卓", "苹果", "网页"].map((value) => ({ value, label: value })), multiple: true },
    }),
    field("found_at", "发现日期", "Date", { props: { format: "YYYY-MM-DD" } }),
    field("tester_ids", "测试人员", "Staff", {
      props: { member_role: "Tester", multiple: true, messagable: true },
    }),
    field("regression", "回归问题", "Bool"),
  ];
  const bug: Partial<DataMeta> = { icon: "quexian", fields: workFields(bugStatuses, custom) };
  data.metas.push(
    workDefinition(enterprise_id, { type: "Bug", name: "缺陷", ...bug }),
    workDefinition(enterprise_id, { type: "Old", name: "旧需求", icon: "xuqiu", delete_at: at(-30) }),
  );
}

interface Node extends Partial<Task> {
  key: string;
  name: string;
  /** First and last day, counted from today. */
  days?: [number | undefined, number | undefined];
  below?: Node[];
}

const { wangwu, lisi, hanmeimei, lilei, fengsi } = who;
const done = { status: "Finished", status_ex: "已完成", progress: 100 } as const;
const running = (progress: number) => ({ status: "InProgress", status_ex: "进行中", progress }) as const;

const projects: Node[] = [
  {
    key: "website",
    name: "企业官网改版",
    type: "Project",
    module: "Projects",
    days: [-30, 30],
    admin_ids: [lisi],
    participant_ids: [wangwu, hanmeimei, lilei, fengsi],
    ...running(45),
    purpose: "用新的品牌形象重做官网，访问者三步之内找到产品与联系方式。",
    below: [
      {
        key: "websitedesign",
        name: "首页视觉设计",
        days: [-28, -10],
        admin_ids: [lisi],
        participant_ids: [wangwu],
        ...done,
      },
      {
        key: "websitebuild",
        name: "前端页面开发",
        days: [-9, 12],
        admin_ids: [lilei],
        participant_ids: [wangwu, hanmeimei],
        priority: 3,
        ...running(60),
        below: [
          {
            key: "websitemotion",
            name: "首屏动效与响应式适配",
            days: [-3, 5],
            admin_ids: [lilei],
            participant_ids: [wangwu],
            ...running(30),
            below: [{ key: "websitereview", name: "动效走查", days: [4, 5], admin_ids: [wangwu] }],
          },
        ],
      },
      {
        key: "websitecontent",
        name: "产品介绍文案",
        days: [-5, 0],
        admin_ids: [wangwu],
        participant_ids: [lisi],
        ...running(80),
      },
      {
        key: "websiterelease",
        name: "上线与数据迁移",
        days: [20, 30],
        admin_ids: [hanmeimei],
        participant_ids: [wangwu],
      },
    ],
  },
  {
    key: "mobile",
    name: "移动端 3.0 发布",
    type: "Project",
    module: "Projects",
    days: [-60, 45],
    admin_ids: [hanmeimei],
    participant_ids: [wangwu, lilei, lisi],
    priority: 4,
    ...running(70),
    below: [
      {
        key: "mobilelogin",
        name: "登录流程重构",
        days: [-50, -20],
        admin_ids: [lilei],
        participant_ids: [wangwu],
        ...done,
      },
      {
        key: "mobilechat",
        name: "消息列表性能优化",
        days: [-20, 3],
        admin_ids: [lilei],
        participant_ids: [wangwu, hanmeimei],
        priority: 4,
        ...running(85),
      },
      {
        key: "mobilecrash",
        name: "弱网下图片发送失败",
        type: "Bug",
        status_ex: "修复中",
        status: "InProgress",
        progress: 50,
        days: [-2, 1],
        admin_ids: [lilei],
        participant_ids: [wangwu],
        props: { version: "3.0", times: 4, platforms: ["安卓"] },
      },
      {
        key: "mobilestore",
        name: "应用商店素材",
        days: [10, 25],
        admin_ids: [lisi],
        participant_ids: [wangwu],
      },
    ],
  },
];

const single: Node[] = [
  {
    key: "channelsales",
    name: "华东渠道拓展",
    days: [-15, 60],
    admin_ids: [wangwu],
    participant_ids: [lisi],
    ...running(35),
  },
  { key: "budget", name: "明年预算编制", days: [-6, 0], admin_ids: [wangwu], priority: 4, ...running(55) },
  {
    key: "contract",
    name: "云服务合同续签",
    days: [-20, -4],
    admin_ids: [wangwu],
    participant_ids: [hanmeimei],
    priority: 3,
    ...running(40),
  },
  {
    key: "recruit",
    name: "前端工程师招聘",
    days: [-40, -2],
    admin_ids: [hanmeimei],
    participant_ids: [wangwu],
    ...running(60),
  },
  {
    key: "annualparty",
    name: "年会筹备",
    days: [5, 40],
    admin_ids: [lisi],
    participant_ids: [wangwu, lilei],
  },
  {
    key: "newyearplan",
    name: "新一年产品路线图",
    days: [30, 400],
    admin_ids: [wangwu],
    participant_ids: [lisi, hanmeimei],
  },
  { key: "interviews", name: "客户访谈", admin_ids: [lisi], participant_ids: [wangwu] },
  { key: "reading", name: "读书分享会", admin_ids: [lilei], participant_ids: [wangwu], priority: 1 },
  { key: "support", name: "售后响应流程梳理", days: [undefined, 8], admin_ids: [wangwu], ...running(10) },
  {
    key: "quality",
    name: "三季度质量复盘",
    days: [-45, -25],
    admin_ids: [fengsi],
    participant_ids: [wangwu],
    ...done,
  },
  {
    key: "security",
    name: "账号安全专项检查",
    days: [-1, 6],
    admin_ids: [hanmeimei],
    participant_ids: [wangwu, fengsi],
    priority: 3,
    ...running(20),
  },
  { key: "training", name: "新员工入职培训", days: [0, 2], admin_ids: [lisi], participant_ids: [wangwu] },
  { key: "office", name: "办公室搬迁", days: [12, 18], admin_ids: [wangwu], participant_ids: [lisi, lilei] },
  {
    key: "dashboard",
    name: "经营数据看板",
    days: [-12, 9],
    admin_ids: [lilei],
    participant_ids: [wangwu],
    ...running(65),
  },
  {
    key: "exportbug",
    name: "报表导出乱码",
    type: "Bug",
    status_ex: "待确认",
    days: [-3, 4],
    admin_ids: [fengsi],
    participant_ids: [wangwu],
    props: { version: "2.1" },
  },
  {
    key: "timezonebug",
    name: "日历跨时区错一天",
    type: "Bug",
    ...done,
    status_ex: "已关闭",
    days: [-18, -9],
    admin_ids: [lilei],
    participant_ids: [wangwu],
    props: { version: "2.0" },
  },
  {
    key: "brand",
    name: "品牌手册更新",
    days: [-8, 14],
    admin_ids: [lisi],
    participant_ids: [wangwu],
    ...running(25),
  },
  { key: "supplier", name: "供应商年度评估", days: [3, 20], admin_ids: [wangwu] },
  {
    key: "helpcenter",
    name: "帮助中心改写",
    days: [-25, 10],
    admin_ids: [lisi],
    participant_ids: [wangwu],
    ...running(50),
  },
  {
    key: "patent",
    name: "专利申请材料",
    days: [-10, 25],
    admin_ids: [hanmeimei],
    participant_ids: [wangwu],
    ...running(30),
  },
  { key: "survey", name: "员工满意度调查", days: [-7, 1], admin_ids: [wangwu], ...running(90) },
  {
    key: "exhibition",
    name: "春季展会布展方案",
    days: [50, 90],
    admin_ids: [lisi],
    participant_ids: [wangwu],
  },
  {
    key: "backup",
    name: "异地备份演练",
    days: [-14, -1],
    admin_ids: [hanmeimei],
    participant_ids: [wangwu],
    ...running(75),
  },
  { key: "invoices", name: "十二月发票核对", days: [0, 0], admin_ids: [wangwu], priority: 3 },
];

/** Nine similar tasks, which a search for "甲0" finds. */
const rooms: Node[] = Array.from({ length: 9 }, (_, i) => ({
  key: `room${i + 1}`,
  name: `甲0${i + 1} 机房巡检`,
  days: [i - 4, i - 3],
  admin_ids: [wangwu],
  participant_ids: i % 2 ? [fengsi] : [lilei],
  ...(i < 3 ? done : i < 5 ? running(50) : {}),
}));

function createTaskTree(
  { key, days = [undefined, undefined], below = [], ...values }: Node,
  parents: Id[] = [],
): void {
  const [first, last] = days;
  const begin_at = first === undefined ? undefined : at(first, 9);
  const end_at = last === undefined ? undefined : at(last, 18);
  const create_at = at(Math.min(first ?? -12, -1) - 2, 10);
  const finish_at = values.status === "Finished" ? end_at : undefined;
  const id = fixedId(key);
  const people = { creator_id: values.admin_ids?.[0] ?? wangwu };
  createTask({ id, enterprise_id, ...people, begin_at, end_at, finish_at, create_at, ...values }, parents);
  for (const child of below) createTaskTree(child, [id]);
}

export function seedFirstTask(): void {
  createTaskTree({
    key: "welcome",
    name: "熟悉新系统",
    days: [-1, 7],
    admin_ids: [wangwu],
    participant_ids: [lisi, lilei],
  });
}

export function seedWork(): void {
  for (const node of [...projects, ...single, ...rooms]) createTaskTree(node);
  // Members of the project see this task even if they are not members of the task.
  createTaskTree({ key: "websitelegal", name: "隐私条款审阅", days: [6, 9], admin_ids: [hanmeimei] }, [
    fixedId("website"),
  ]);

  const menu = menuFor(enterprise_id, wangwu);
  const owner = { enterprise_id, user_id: wangwu };
  const urgent = saveFilter(menu, {
    ...owner,
    name: "重点任务",
    type: "Entrance",
    conditions: { type: "And", conditions: [{ field: "priority", operator: "EQ", value: [3, 4] }] },
  });
  const now = Date.now();
  const entrance = { ...owner, data_meta_type: "", enable: true, create_at: now, update_at: now };
  menu.entrances.push(
    { ...entrance, id: fixedId("entranceurgent"), name: "重点任务", filter_id: urgent.id, order: 1 },
    {
      ...entrance,
      id: fixedId("entranceold"),
      name: "停用的入口",
      filter_id: urgent.id,
      order: null,
      enable: false,
    },
  );
  saveFilter(menu, {
    ...owner,
    name: "王五负责的",
    type: "Standalone",
    conditions: { type: "And", conditions: [{ field: "admin_ids", operator: "EQ", value: [wangwu] }] },
  });
  saveFilter(menu, {
    ...owner,
    name: "本周到期或紧急",
    type: "Standalone",
    conditions: {
      type: "Or",
      conditions: [
        { field: "end_at", operator: "EQ", value: "THIS_WEEK" },
        { field: "priority", operator: "EQ", value: [4] },
      ],
    },
  });
  data.watches.set(
    wangwu,
    ["mobilechat", "budget", "channelsales"].map((key) => ({
      id: nextNumber("watches"),
      channel_id: fixedId(key),
    })),
  );
}

// --- Objectives ---

interface Goal extends Partial<ObjectiveInfo> {
  key: string;
  name: string;
  /** First and last month, from 1. */
  months?: [number, number];
  below?: Goal[];
  /** Further parents, by their keys. */
  alsoUnder?: string[];
  /** The amounts planned for the children, by month from 0, where they differ from those of the objective itself. */
  plannedBelow?: Record<number, number>;
}

const goals: Goal[] = [
  {
    key: "revenue",
    name: "全年营收 3000 万元",
    unit: "万元",
    plan_amount: 3000,
    finished_amount: 1860,
    admin_ids: [wangwu],
    participant_ids: [wangwu, lisi, hanmeimei],
    plannedBelow: { 2: 600 },
    below: [
      {
        key: "revenueeast",
        name: "华东区营收 1800 万元",
        unit: "万元",
        plan_amount: 1800,
        finished_amount: 1240,
        aggregate: true,
        admin_ids: [lisi],
        participant_ids: [lisi, wangwu],
        below: [
          {
            key: "revenuefirst",
            name: "上半年完成 900 万元",
            unit: "万元",
            months: [1, 6],
            plan_amount: 900,
            finished_amount: 900,
            aggregate: true,
            admin_ids: [lisi],
            participant_ids: [lisi],
            below: [
              {
                key: "keyaccounts",
                name: "签下 6 家年度合作的重点客户，续约率不低于九成",
                unit: "家",
                months: [1, 3],
                plan_amount: 6,
                finished_amount: 4,
                admin_ids: [lisi],
                participant_ids: [lisi, fengsi],
              },
            ],
          },
        ],
      },
      {
        key: "revenueonline",
        name: "线上渠道营收 1200 万元",
        unit: "万元",
        plan_amount: 1200,
        finished_amount: 620,
        aggregate: true,
        admin_ids: [hanmeimei],
        participant_ids: [hanmeimei, lilei],
      },
    ],
  },
  {
    key: "satisfaction",
    name: "客户满意度达到 95 分",
    unit: "分",
    init_amount: 88,
    plan_amount: 95,
    finished_amount: 93,
    admin_ids: [lisi],
    participant_ids: [lisi, wangwu, fengsi],
    below: [
      {
        key: "complaints",
        name: "投诉从 100 件降到 40 件",
        unit: "件",
        init_amount: 100,
        plan_amount: 40,
        finished_amount: 52,
        alsoUnder: ["revenue"],
        admin_ids: [fengsi],
        participant_ids: [fengsi, wangwu],
      },
    ],
  },
  {
    key: "releases",
    name: "发布 12 个版本",
    unit: "个",
    plan_amount: 12,
    finished_amount: 9,
    calc_expr: {
      expr: `#${fixedId("mobilechat")}.value#+#${fixedId("apps")}.value#*0.5+#${fixedId("gone")}.value#`,
    },
    calc_expr_error: "Deleted",
    admin_ids: [hanmeimei],
    participant_ids: [hanmeimei, wangwu, lilei],
    below: [
      {
        key: "apps",
        name: "移动端发布 6 个版本",
        unit: "个",
        plan_amount: 6,
        finished_amount: 5,
        admin_ids: [lilei],
        participant_ids: [lilei],
      },
    ],
  },
];

/** All amounts are running totals. The amount reached is spread evenly over the months until now. */
function planMonths(objective: ObjectiveInfo, plannedBelow: Record<number, number>): ObjectivePlan[] {
  const months = sliceObjectivePlans(objective)!;
  const past = months.filter(({ begin_at }) => begin_at <= Date.now()).length;
  return months.map((month, i) => ({
    ...month,
    id: nextNumber("plans"),
    objective_id: objective.id,
    type: "Month",
    children_plan_amount: plannedBelow[i] ?? month.plan_amount,
    finished_amount: Math.round((objective.finished_amount * Math.min(i + 1, past)) / past),
  }));
}

export function seedObjectives(): void {
  const year = new Date().getFullYear();
  const createGoalTree = (
    { key, months: [from, to] = [1, 12], below = [], alsoUnder: _, plannedBelow, ...values }: Goal,
    goalYear: number,
    parents: Id[] = [],
  ) => {
    const begin_at = new Date(goalYear, from - 1, 1).getTime();
    const end_at = new Date(goalYear, to, 1).getTime() - 1;
    const id = fixedId(key);
    const objective = createObjective(
      { id, enterprise_id, creator_id: wangwu, begin_at, end_at, ...values },
      parents,
    );
    if (plannedBelow) data.objectivePlans.set(id, planMonths(objective, plannedBelow));
    for (const child of below) createGoalTree(child, goalYear, [id, ...(child.alsoUnder ?? []).map(fixedId)]);
  };
  for (const goal of goals) createGoalTree(goal, year);
  createGoalTree(
    {
      key: "lastyear",
      name: "营收 2200 万元",
      unit: "万元",
      plan_amount: 2200,
      finished_amount: 2310,
      admin_ids: [wangwu],
      participant_ids: [wangwu],
    },
    year - 1,
  );
}

// --- Reminders ---

export function seedReminders(): void {
  const common = { enterprise_id, creator_id: wangwu };
  const soon = new Date(Date.now() + 5 * 60_000);
  // The app offers only the hours in `HOUR_OPTIONS` for repeated reminders.
  const hour = Math.min(Math.max(soon.getHours(), HOUR_OPTIONS[0]!.value), HOUR_OPTIONS.at(-1)!.value);
  createNotice({
    ...common,
    channel_id: fixedId("website"),
    name: "填写项目日报",
    comment: "写清今天的进展与明天的计划",
    user_ids: [wangwu, lisi],
    next_at: soon.setSeconds(0, 0),
    repeat_rule: { type: "day", hour: [hour], minute: [soon.getMinutes()] },
  });
  const monthly = { day: [31], hour: [17], minute: [0] };
  const rules: [name: string, rule: RepeatRule][] = [
    ["提交报销单", { type: "month", ...monthly }],
    ["季度复盘", { type: "quarter", month: [3, 6, 9, 12], ...monthly }],
    ["更新域名与证书", { type: "year", month: [2, 8], ...monthly }],
  ];
  for (const [name, repeat_rule] of rules) {
    const next_at = nextTime(repeat_rule, Date.now());
    createNotice({
      ...common,
      channel_id: fixedId("website"),
      name,
      user_ids: [wangwu],
      next_at,
      repeat_rule,
    });
  }
  const monday = { type: "week", day: [2], hour: [9], minute: [30] } as const;
  const rule = { ...monday, day: [...monday.day], hour: [...monday.hour], minute: [...monday.minute] };
  const weekly = createNotice({
    ...common,
    channel_id: chats.a,
    name: "周一例会",
    comment: "三楼会议室，请带上本周目标",
    user_ids: [wangwu, lisi, hanmeimei, lilei, fengsi, fixedId("staff1"), fixedId("staff2")],
    next_at: nextTime(rule, Date.now()),
    repeat_rule: rule,
    expire_at: at(90),
  });
  const last = at(-((new Date().getDay() + 6) % 7 || 7), 9, 30);
  createSendings(weekly, last).forEach((sending, i) => {
    if (i % 2) sending.status = "Confirmed";
  });
}
