/** Templates of the public library and of the first company, and units for goals. */
import type { TemplateNode } from "@/records/tasks";

import { day, enterprises, who } from "./people";
import { at } from "./work";
import { data, fixedId, nextNumber } from "../core/data";
import { coverFor } from "../core/pictures";
import { createLabel } from "../routes/work/labels";

/** The name, the purpose and the tasks of a template. A "/" separates a task from its subtasks. */
const publicTemplates: [name: string, description: string, below: string][] = [
  ["新员工入职", "从发录用通知到试用期谈话，一步不落。", "准备工位/领取电脑/开通账号，入职培训，试用期谈话"],
  ["产品版本发布", "排期、开发、测试、上线各有负责人。", "需求评审，开发/接口/页面，测试，上线/灰度/全量"],
  ["市场活动策划", "线下活动的完整清单。", "确定主题，场地与物料/签到台/背景板，邀请嘉宾，活动复盘"],
  ["年度预算编制", "各部门分头填写，财务汇总。", "下发模板，部门填写，汇总审核"],
  ["客户拜访计划", "拜访前做功课，拜访后跟到底。", "整理客户资料，预约时间，拜访，跟进"],
  ["招聘流程", "一个岗位从发布到入职。", "发布职位，筛选简历，面试/初试/复试，发放录用通知"],
  ["办公室搬迁", "提前六周开始，搬家当天不慌。", "选址，装修，网络与电话，搬运"],
  ["季度复盘", "看数据，找原因，定下一步。", "收集数据，部门讨论，形成结论"],
  ["内容选题会", "每周一次，从点子到发布。", "收集选题，撰写，审核，发布"],
  ["供应商评估", "按质量、价格与交期打分。", "确定标准，收集报价，实地考察，签订合同"],
  ["展会参展", "展前、展中、展后三个阶段。", "展前准备/展位设计/样品寄送，现场接待，线索跟进"],
  ["官网改版", "从访谈用户到切换上线。", "用户访谈，视觉设计，页面开发，上线"],
  ["年会筹备", "节目、场地、奖品分头准备。", "征集节目，预订场地，采购奖品，彩排"],
  ["安全检查", "每月一次的例行检查。", "消防设施，用电安全，门禁记录"],
  ["培训课程开发", "讲师与运营一起完成一门课。", "大纲，课件，试讲，正式开课"],
  ["客户满意度调查", "问卷、回访、改进。", "设计问卷，发放，电话回访，改进计划"],
  ["合同续签", "到期前两个月开始。", "整理到期合同，谈判，签署归档"],
  ["数据迁移", "先演练，再切换。", "备份，演练，正式迁移，核对"],
  ["专利申请", "从技术交底到提交。", "技术交底，检索，撰写，提交"],
  ["团队建设", "一天的户外活动。", "确定地点，报名，采购物资"],
  ["公开课直播", "直播前后都要做的事。", "宣传海报，设备调试，直播，回放剪辑"],
];

const parseTemplateNodes = (text: string): TemplateNode[] =>
  text.split("，").map((entry) => {
    const [name = "", ...below] = entry.split("/");
    return { name, children: below.map((child) => ({ name: child, children: [] })) };
  });

function add(values: { enterprise_id: string; name: string; description: string; content: TemplateNode }) {
  const id = nextNumber("templates");
  const update_at = at(-id, 10);
  const image_large = coverFor(values.name);
  const creator_id = id % 3 ? who.wangwu : who.hanmeimei;
  data.templates.set(id, { id, image_large, creator_id, create_at: update_at, update_at, ...values });
}

export function seedTemplates(): void {
  for (const [name, description, below] of publicTemplates)
    add({ enterprise_id: "all", name, description, content: { name, children: parseTemplateNodes(below) } });

  const begin_at = at(1, 9);
  const formerMember = fixedId("staff55");
  for (let i = 1; i <= 20; i++) {
    const name = i === 1 ? "重点客户交付" : `交付流程 ${String(i).padStart(2, "0")}`;
    const visit: TemplateNode = {
      name: "现场调研",
      begin_at,
      end_at: begin_at + 2 * day,
      goal: 30,
      goal_unit: "次",
      goal_value: 0,
      admin_member_id: formerMember,
      member_ids: [who.lisi, formerMember],
      member_work_hours: [
        { user_id: who.lisi, est_work_hours: 16 },
        { user_id: formerMember, est_work_hours: 8 },
      ],
      children: [{ name: "整理访谈记录", begin_at, end_at: begin_at + day, admin_member_id: who.lisi }],
    };
    const rest: TemplateNode = {
      name: "部署与验收",
      begin_at: begin_at + 3 * day,
      end_at: begin_at + 9 * day,
      admin_member_id: who.lilei,
      children: [],
    };
    const goalValues = { goal: 100, goal_unit: "次", goal_value: 0, admin_member_id: who.wangwu };
    const end_at = begin_at + 9 * day;
    const content = {
      name,
      begin_at,
      end_at,
      ...goalValues,
      member_ids: [who.lisi],
      children: [visit, rest],
    };
    add({ enterprise_id: enterprises.a, name, description: "", content });
  }
  for (const unit of ["次", "个", "万元", "人"]) createLabel(enterprises.a, who.wangwu, "GoalUnit", unit);
}
