/** A project's channel with everything that a message list can show. The odd cases come first. */
import { document, event, mention, person, picture, recalled, type Line } from "./content";
import { who } from "./people";
import { at } from "./work";
import { DefaultUserId } from "../../src/constants/general";
import { data, fixedId } from "../core/data";
import { createNotice, createSendings } from "../routes/work/notices";

const { wangwu, lisi, hanmeimei, lilei, fengsi } = who;

const code = `async function loadPage(before: number) {
${Array.from({ length: 23 }, (_, i) => `  steps.push(await measure("第 ${i + 1} 屏", before - ${i * 30}));`).join("\n")}
}`;

const task = (key: string) => ({ id: fixedId(key), name: data.tasks.get(fixedId(key))!.name });
const goal = (key: string) => ({ id: fixedId(key), name: data.objectives.get(fixedId(key))!.name });

/** Posts that a newer service could send, and broken records. The list must show them all the same. */
const oddCases = (): Line[] => [
  [fengsi, { type: "custom_poll", message: "", props: { title: "周五团建去哪里？" } }],
  [fengsi, { type: "custom_file", message: "丢失的附件.zip" }],
  [fengsi, { type: "system_change_channel_admin" }],
  [fengsi, { type: "system_add_to_channel", props: { members: [null, {}], channel_type: "Task" } }],
  [fengsi, { type: "custom_combine", message: "不是列表", props: { posts: "也不是列表" } }],
  [fengsi, { type: "system_unheard_of" }],
];

const assistantPosts = (): Line[] => {
  const invite = [{ invite_id: fixedId("invitea"), username: "吴二", invite_name: "吴二" }];
  const lowest = (version: string) => ({ extends: { android: version, iOS: version }, batch_no: "2025-12" });
  const guide = { ...lowest("1.0.0"), sub_type: "guide", name: "新建任务", action: "createTask" };
  const article = {
    ...lowest("1.0.0"),
    sub_type: "image_text",
    title: "三分钟学会拆解年度目标",
    description: "从一个数字出发，分到每个月、每个人。",
    action: "https://www.example.com/guide/objectives",
    file_info: { path: "images/formal/default/enterprise/small.png" },
  };
  const said: [string, object][] = [
    ["custom_invite_success", { user_id: wangwu, invite }],
    ["custom_invite_cancel", { user_id: lisi, invite }],
    ["custom_invite_accept", { invite: [{ ...invite[0], user_id: fengsi, invite_name: "冯四" }] }],
    ["custom_department_created", { user_id: wangwu, departments: [{ id: 2, name: "客户成功部" }] }],
    ["custom_staffs_removed", { staff: person(fixedId("staff7")) }],
    ["custom_enterprise_removed", { staff: person(wangwu) }],
    ["custom_feedback", { title: "日历里看不到节假日" }],
    ["custom_feedback_comment", { title: "日历里看不到节假日", comment: "您好，下个版本会加上，谢谢反馈。" }],
    ["custom_promotion", { ...guide, description: "把想法变成任务，只差一步：${name}。" }],
    ["custom_promotion", article],
    ["custom_promotion", { ...article, ...lowest("99.0.0") }],
  ];
  return said.map(([type, props]) => [DefaultUserId, { type, props: { ...props } }]);
};

const taskEvents = (): Line[] => {
  const [chat, login] = [task("mobilechat"), task("mobilelogin")];
  return [
    event(hanmeimei, "system_add_to_channel", {
      members: [person(lilei), person(lisi)],
      channel_type: "Task",
    }),
    [lilei, "大家好，登录和消息列表这两块我来跟。"],
    event(hanmeimei, "system_add_to_channel", { members: [person(fengsi)], channel_type: "Task" }),
    event(fengsi, "system_remove_from_channel", { members: [person(fengsi)], channel_type: "Task" }),
    event(hanmeimei, "system_patch_channel", { new_name: "移动端 3.0 发布" }),
    event(hanmeimei, "system_patch_channel", { new_purpose: "年底前让三端同时用上新版，启动不超过一秒。" }),
    event(hanmeimei, "system_begin_at_channel", { old_begin_at: at(-58, 9), new_begin_at: at(-60, 9) }),
    event(hanmeimei, "system_end_at_channel", { old_end_at: at(38, 18), new_end_at: at(45, 18) }),
    event(hanmeimei, "system_delay_channel", {
      old_begin_at: at(-62, 9),
      old_end_at: at(43, 18),
      new_begin_at: at(-60, 9),
      new_end_at: at(45, 18),
    }),
    [hanmeimei, "整体往后挪了两天，节假日前后留出余量。"],
    [lilei, { type: "system_begin_at_channel", props: { channel: login, new_begin_at: at(-60, 9) } }],
    [
      lilei,
      {
        type: "system_end_at_channel",
        props: { channels: [chat, task("budget")], old_end_at: at(40, 18), new_end_at: at(45, 18) },
      },
    ],
    [
      lilei,
      {
        type: "system_time_at_channel",
        props: {
          channels: [task("mobilestore")],
          old_begin_at: at(-58, 9),
          new_begin_at: at(-60, 9),
          old_end_at: at(40, 18),
          new_end_at: at(45, 18),
        },
      },
    ],
    event(wangwu, "system_change_channel_admin", { new_admin_member: person(lilei) }),
    event(wangwu, "system_change_channel_admin", {
      old_admin_member: person(lilei),
      new_admin_member: person(hanmeimei),
    }),
    event(hanmeimei, "system_priority_channel", { old_priority: 2, new_priority: 3 }),
    event(lilei, "system_update_ch_risky", { new_risky: true }),
    [lilei, "地铁里发图会失败，先标个风险，修好再摘。"],
    event(lilei, "system_update_step_status", { content: "确认灰度名单", status: "Finished" }),
    event(lilei, "system_delete_step", { content: "旧版兼容测试" }),
    event(hanmeimei, "system_progress_channel", { old_progress: 55, new_progress: 70 }),
    event(hanmeimei, "system_update_ch_custom_status", {
      old_custom_status: "未开始",
      custom_status: "进行中",
    }),
    event(lilei, "system_update_ch_goal_value", { old_goal_value: 6, goal_value: 9, goal_unit: "个" }),
    event(lilei, "system_remove_ch_goal"),
    event(lilei, "system_finish_channel", { childChannel: login }),
    event(lilei, "system_finish_channel"),
    event(hanmeimei, "system_reopen_channel"),
    event(lisi, "system_deleted_task", {
      task_id: fixedId("room1"),
      task_name: "旧版下架",
      status: "Deleted",
    }),
    event(lisi, "system_restore_task", { task_id: fixedId("room2"), task_name: "商店截图" }),
  ];
};

const objectiveEvents = (): Line[] => {
  const [own, child, parent] = [goal("releases"), goal("revenueonline"), goal("revenue")];
  const [chat, { id }] = [task("mobilechat"), own];
  const year = new Date().getFullYear();
  const ofChild = { id, child_id: child.id, child_name: child.name };
  const inTask = { objective_id: id, objective_name: own.name };
  const ofTask = { task_id: chat.id, task_name: chat.name };
  return [
    [hanmeimei, "这个项目关联到年度目标，进展会自动汇总过去。"],
    event(hanmeimei, "system_create_objective", { ...own, members: [person(hanmeimei), person(lilei)] }),
    event(hanmeimei, "system_create_objective", ofChild),
    event(hanmeimei, "system_obj_add_task", inTask),
    event(hanmeimei, "system_obj_aggregate_task", {
      ...ofTask,
      task_old_finished_amount: 8,
      task_finished_amount: 9,
      old_finished_amount: 8,
      finished_amount: 9,
    }),
    event(hanmeimei, "system_obj_update_init", { id, old_init_amount: 0, init_amount: 2 }),
    event(hanmeimei, "system_obj_update_plan", { id, old_plan_amount: 10, plan_amount: 12 }),
    event(hanmeimei, "system_obj_update_plan", { ...ofChild, old_plan_amount: 1000, plan_amount: 1200 }),
    event(lilei, "system_obj_update_finished", {
      id,
      old_finished_amount: 8,
      finished_amount: 9,
      way: "progress",
      effective_at: at(-2),
    }),
    event(lilei, "system_obj_update_finished", {
      ...ofChild,
      unit: "万元",
      old_finished_amount: 1240,
      finished_amount: 1860,
      child_aggregate: true,
    }),
    event(hanmeimei, "system_obj_update_unit", { id, old_unit: "次", unit: "个" }),
    event(hanmeimei, "system_obj_add_calc_expr", { expression: "已发布版本数 × 1" }),
    event(hanmeimei, "system_obj_update_calc_expr"),
    event(hanmeimei, "system_obj_calc_finished_failed", { error: "Deleted" }),
    event(hanmeimei, "system_begin_end_at_objective", {
      id,
      old_begin_at: `${year}-01-01`,
      old_end_at: `${year}-10-31`,
      begin_at: `${year}-01-01`,
      end_at: `${year}-12-31`,
    }),
    event(hanmeimei, "system_objective_plan_reset", {
      objective_id: id,
      parent_objective_id: parent.id,
      parent_objective_name: parent.name,
    }),
    event(hanmeimei, "system_change_objective_admin", {
      old_admin_member: person(lilei),
      new_admin_member: person(hanmeimei),
    }),
    event(hanmeimei, "system_obj_delete_task", ofTask),
    event(hanmeimei, "system_delete_rooted_task", { task_name: "旧版下架" }),
    event(hanmeimei, "system_obj_delete", {
      child_id: child.id,
      child_name: "试用转化",
      aggregate_amount: 120,
    }),
  ];
};

const texts = (): Line[] => [
  [
    lilei,
    {
      message:
        "灰度方案整理好了，大家看看有没有遗漏：\n\n第一批：研发和产品，共 42 人，今天 18:00 开放。\n第二批：全公司，明早 10:00。\n第三批：三家合作客户，周四上午，由客服同步说明。\n\n每一批观察两小时，崩溃率超过千分之一就回滚。",
      flagged_by: [wangwu],
    },
  ],
  [wangwu, { ...mention("@小李(李雷) 方案没问题，按这个走。", lilei), flagged_by: [wangwu] }],
  [
    hanmeimei,
    { message: "构建地址：https://www.example.com/build/3.0.0?from=chat 有问题发到 mobile@example.com" },
  ],
  [wangwu, "好"],
  [lisi, ":+1:"],
  [lisi, "截图里的头像还是旧的 :sweat_smile: 我今天换掉 👨‍👩‍👧"],
  [lilei, code],
  [wangwu, ":qel_kobi_1: "],
  [hanmeimei, ":qel_woman_3: "],
  [lisi, recalled("发错群了")],
  [wangwu, recalled("晚上八点前给我")],
  [
    lisi,
    {
      type: "custom_private",
      ...mention("@王五 商店审核的账号我单独发给您。", wangwu),
      only_for: [lisi, wangwu],
    },
  ],
];

const cards = (): Line[] => {
  const channel = data.channels.get(fixedId("mobile"))!;
  const notice = createNotice({
    enterprise_id: channel.enterprise_id,
    channel_id: channel.id,
    creator_id: wangwu,
    name: "检查灰度数据",
    comment: "看崩溃率和启动耗时",
    user_ids: [wangwu, hanmeimei, lilei],
    next_at: at(1, 10),
  });
  const sendings = createSendings(notice, at(-1, 10));
  for (const sending of sendings) if (sending.user_id !== lilei) sending.status = "Confirmed";
  const report = {
    id: 1,
    enterprise_id: channel.enterprise_id,
    channel_id: channel.id,
    channel_name: channel.name,
    user_id: lilei,
    content: "登录流程已上线，消息列表进入最后一轮走查。",
    risk: "弱网下图片偶尔发送失败。",
    risk_plan: "今晚合并断点续传，明早复测。",
    for_help: "需要两台入门机型。",
    read: true,
    create_at: at(-1, 17),
    update_at: at(-1, 17),
  };
  const users = { [lilei]: person(lilei), [hanmeimei]: person(hanmeimei) };
  const quote = (user_id: string, values: object) => ({
    user_id,
    create_at: at(-3, 15),
    props: {},
    ...values,
  });
  const inner = {
    type: "custom_combine",
    message: JSON.stringify(["导航改完了", "我看一下"]),
    props: {
      origin_channel_name: task("websitebuild").name,
      posts: [
        quote(lilei, { id: 1, type: "custom_generic", message: "导航改完了", status: "Normal" }),
        quote(hanmeimei, { id: 2, type: "custom_generic", message: "我看一下", status: "Normal" }),
      ],
      users,
    },
  };
  const posts = [
    quote(hanmeimei, { id: 3, type: "custom_generic", message: "这段讨论转给大家参考", status: "Normal" }),
    quote(hanmeimei, { id: 4, status: "Normal", ...inner }),
  ];
  const messages = JSON.stringify(posts.map((post) => ("message" in post ? post.message : "")));
  return [
    [lilei, picture("灰度首日启动耗时.png", 5)],
    [wangwu, picture("竖屏截图.png", 6, 360, 640)],
    [hanmeimei, document("发布检查清单.md", "text/markdown", "# 发布检查\n\n- 版本号\n- 更新说明\n")],
    [wangwu, { type: "custom_notice", message: notice.name, props: { id: notice.id } }],
    [wangwu, { type: "custom_notice_sending", message: notice.name, props: { notice_sending: sendings[0] } }],
    [lilei, { type: "custom_report", props: { ...report, props: {}, report_staff: person(lilei) } }],
    [
      hanmeimei,
      {
        type: "custom_combine",
        message: messages,
        props: { origin_channel_name: channel.name, posts, users },
      },
    ],
  ];
};

export const everyKindOfPost = (): Line[] => [
  ...oddCases(),
  ...assistantPosts(),
  ...taskEvents(),
  ...objectiveEvents(),
  ...cards(),
  ...texts(),
  [hanmeimei, "首批灰度已经开放，有问题直接在这里说。"],
  [wangwu, "收到，辛苦大家！"],
];
