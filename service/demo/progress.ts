/** Checklists, work hours and progress reports of the first company. */
import type { Id } from "@/records/common";

import { who } from "./people";
import { at } from "./work";
import { data, fixedId, nextNumber } from "../core/data";
import { createReport, createStep } from "../routes/progress";

const { wangwu, lisi, hanmeimei, lilei, fengsi } = who;

const checklists: Record<string, [done: string[], open: string[]]> = {
  website: [
    ["整理现有页面清单", "访谈五位老客户，记下他们找不到的内容"],
    ["确定首页的三条主线", "与法务核对图片与字体的授权范围，缺的当周补齐，补不齐的换掉", "安排上线演练"],
  ],
  budget: [["收齐各部门的预算表"], ["核对差旅与培训费用"]],
};

const hours: Record<string, [user: Id, spent: number | null, planned: number | null][]> = {
  website: [
    [lisi, 46, 80],
    [wangwu, 12, 20],
    [lilei, 30.5, 60],
    // This member has left the task since then.
    [fixedId("staff1"), 6, 6],
  ],
  websitedesign: [[lisi, 40, 40]],
  websitebuild: [
    [lilei, 52, 90],
    [hanmeimei, null, 16],
  ],
};

const long =
  "本周完成了首页、产品页与联系我们三个页面的视觉稿，并与客户代表逐页走查。走查中提出的意见已经记入清单：导航的层级再减少一层，" +
  "产品图片统一为白底，案例按行业而不是按年份排列。移动端的排版同时调整，小屏幕上标题不再折成三行。";

const reports: [task: string, user: Id, day: number, texts: Parameters<typeof createReport>[2]][] = [
  ["mobile", hanmeimei, -40, { content: "登录流程重构已经上线，未发现新的问题。" }],
  ["websitedesign", lisi, -12, { content: "视觉设计全部定稿，已交付前端。" }],
  [
    "website",
    lisi,
    -6,
    {
      content: long,
      risk: "案例图片的授权还差三家客户没有回复。",
      risk_plan: "周四前仍无回复的，先用插画代替。",
      for_help: "请@王五 帮忙联系华东的两家客户。",
      mention_ids: [wangwu],
    },
  ],
  ["mobilechat", lilei, -3, { content: "消息列表滚动时的卡顿已经定位，修复后帧率稳定。" }],
  [
    "websitebuild",
    lilei,
    -1,
    { content: "首页与产品页开发完成，进入联调。", risk: "接口文档有两处与实际不符。" },
  ],
  ["website", wangwu, -1, { content: `${long}${long}${long}${long}`.slice(0, 640) }],
  ["security", fengsi, 0, { content: "完成弱口令扫描，共发现七个账号，已通知本人修改。" }],
  ["website", hanmeimei, 0, { content: "上线与数据迁移的演练安排在下周三晚上。" }],
];

export function seedProgress(): void {
  for (const [task, [done, open]] of Object.entries(checklists)) {
    for (const text of done) createStep(fixedId(task), text, "Finished");
    for (const text of open) createStep(fixedId(task), text);
  }
  for (const [task, rows] of Object.entries(hours))
    for (const [user_id, work_hours, est_work_hours] of rows)
      data.workHours.push({
        id: nextNumber("workHours"),
        channel_id: fixedId(task),
        user_id,
        work_hours,
        est_work_hours,
      });
  for (const [task, user, day, texts] of reports)
    createReport(fixedId(task), user, texts, Math.min(at(day, 8, 30), Date.now()));
}
