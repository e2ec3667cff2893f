import { ObjectiveDetailFocus } from "@/constants/domain";
import { Types } from "@/constants/posts";
import type { Id } from "@/records/common";

import { goToObjectiveDetail, goToTaskDetail, goToTaskTreeDetail } from "./linkActions";
import { difference, link, namesOf, say, timeOf, type LineWriter } from "./sentence";

const { SUMMARY, PLAN, DETAIL_TIME, DETAIL_PLAN } = ObjectiveDetailFocus;

const toObjective = (text: unknown, id: unknown, focus?: Parameters<typeof goToObjectiveDetail>[1]) =>
  link(text, goToObjectiveDetail(id as Id, focus));

const childObjective = (name: unknown, id: unknown) => say`子目标“${toObjective(name, id)}”`;
const parentObjective = (name: unknown, id: unknown) => say`父目标“${toObjective(name, id)}”`;

const change = (from: unknown, to: unknown) => say`“${from}”调整为“${to}”`;
const changeAmount = (from: unknown = 0, to: unknown = 0) => change(from, to);

/** Reduces a date to its year and month, because plans are monthly. */
const toMonth = (date: unknown) => String(date ?? "").replace(/-?[^-]*$/, "");
const toPeriod = (begin: unknown, end: unknown) => `${toMonth(begin)} ~ ${toMonth(end)}`;

const formulaFaults: Record<string, string | undefined> = {
  Deleted: "当前值的计算公式由于存在变量被删除，导致无法正常计算，请及时调整公式。",
  HaveParent: "当前值的计算公式由于存在变量父子关系发生变动，导致无法正常计算，请及时调整公式。",
  ChangeParent: "当前值的计算公式由于存在变量父子关系发生变动，导致无法正常计算，请及时调整公式。",
  UnitNonexisted: "当前值的计算公式由于存在变量未设置单位，导致无法正常计算，请及时调整公式。",
  Multi: "目标当前值的计算公式存在问题，请及时修改公式。",
};

/** Lines about changes to an objective, to its parent and children, and to the tasks linked to it. */
export const objectiveLines: Record<string, LineWriter | undefined> = {
  [Types.SystemCreateObjective]: ({ id, operator, name, members, child_id, child_name }) => {
    if (!child_id) {
      const created = say`“${operator}”创建了目标“${toObjective(name, id)}“`;
      return { sentence: created, below: [say`参与人：${namesOf(members, "、")}`] };
    }
    const [sum, plan] = [toObjective("自动汇总", id, SUMMARY), toObjective("计划", id, PLAN)];
    return say`新增${childObjective(child_name, child_id)}，请查看${sum}和${plan}`;
  },

  [Types.SystemUpdateTaskAmount]: (props) => {
    const task = link(props.task_name, goToTaskDetail(props.task_id as Id));
    const ofTask = changeAmount(props.task_old_finished_amount, props.task_finished_amount);
    const ofObjective = changeAmount(props.old_finished_amount, props.finished_amount);
    return say`任务“${task}”的当前值从${ofTask}，目标当前值自动从${ofObjective}`;
  },

  [Types.SystemAddTaskAssociatedWithObjective]: ({ objective_id, objective_name, task_id, task_name }) =>
    objective_id
      ? say`目标“${toObjective(objective_name, objective_id)}”和任务建立了关联关系`
      : say`任务“${link(task_name, goToTaskDetail(task_id as Id))}”和目标建立了关联关系`,

  [Types.SystemDeleteTaskAssociatedWithObjective]: ({ objective_id, objective_name, task_id, task_name }) =>
    task_id
      ? say`任务“${link(task_name, goToTaskTreeDetail(task_id as Id))}”和目标的关联关系已删除`
      : say`目标“${toObjective(objective_name, objective_id)}”和目标的关联关系已删除`,

  [Types.SystemUpdateObjectiveInitCount]: ({ operator, old_init_amount, init_amount = 0 }) =>
    say`${operator}将初值${old_init_amount ? say`从${old_init_amount}` : ""}调整为${init_amount}`,

  [Types.SystemUpdateObjectivePlanCount]: (props) => {
    const { id, operator, child_id, child_name, parent_id, parent_name } = props;
    const changed = say`由${changeAmount(props.old_plan_amount, props.plan_amount)}`;
    if (!child_id && !parent_id)
      return say`“${operator}”将目标值${changed}，请前往${toObjective("调整计划", id, PLAN)}`;
    const other = child_id ? childObjective(child_name, child_id) : parentObjective(parent_name, parent_id);
    const [target, plan] = [toObjective("目标值", id, DETAIL_PLAN), toObjective("计划", id, PLAN)];
    return { sentence: say`${other}的目标值已${changed}`, below: [say`请确认${target}和${plan}是否一致`] };
  },

  [Types.SystemUpdateObjectiveFinishedCount]: (props) => {
    const { operator, way, effective_at, auto, unit, child_id, child_aggregate } = props;
    const { old_finished_amount, finished_amount } = props;
    const changed = changeAmount(old_finished_amount, finished_amount);
    if (way === "progress") {
      const day = timeOf(effective_at, "YYYY年MM月DD日");
      return say`“${operator}”新增一条进度记录，将当前值从${changed}，生效时间为${day}`;
    }
    if (auto) return say`当前值从${changed}`;

    const child = childObjective(props.child_name, child_id);
    if (props.child_old_aggregate !== child_aggregate) {
      const added = difference(old_finished_amount, finished_amount);
      if (child_aggregate)
        return say`${child}的当前值将自动汇总${added ? say`，当前值增加汇总的“${added}${unit}”` : ""}`;
      return say`${child}的自动汇总被取消${added ? say`，当前值减去汇总的“${-added}${unit}”` : ""}`;
    }
    if (!child_id) return say`“${operator}”将当前值从${changed}`;
    const ofChild = changeAmount(props.child_old_finished_amount, props.child_finished_amount);
    const sum = finished_amount === old_finished_amount ? "" : say`，目标的当前值自动由${changed}`;
    return say`${child}当前值由${ofChild}${sum}`;
  },

  [Types.SystemAddObjectiveEpression]: ({ operator, expression }) =>
    say`${operator}添加了自动计算公式，公式内容：${expression}`,

  [Types.SystemUpdateObjectiveEpression]: ({ operator, expression }) =>
    expression
      ? say`${operator}编辑了自动计算公式，公式内容：${expression}`
      : say`${operator}清空了自动计算公式`,

  [Types.SystemObjectiveFinishedEpressionFailed]: ({ error }) => {
    const fault = formulaFaults[String(error)];
    return fault ? [fault] : null;
  },

  [Types.SystemUpdateObjectiveUnit]: (props) => {
    const { id, operator, old_unit, unit, parent_id, parent_name } = props;
    const plan = toObjective("计划", id, PLAN);
    if (parent_id) {
      const parent = parentObjective(parent_name, parent_id);
      return say`${parent}的单位由“${props.parent_old_unit}”调整为“${props.parent_unit}"，请查看${plan}是否合理`;
    }
    const lost = difference(props.finished_amount, props.old_finished_amount);
    const sum = lost ? say`，“自动汇总”被取消，汇总上来的“${lost}${old_unit}”已减去` : "";
    const children = toObjective("自动汇总", id, SUMMARY);
    return say`“${operator}”将单位从${change(old_unit, unit)}${sum}，请查看${children}和${plan}是否合理`;
  },

  [Types.SystemObjectiveTime]: (props) => {
    const { id, operator, parent_id } = props;
    const period = toPeriod(props.begin_at, props.end_at);
    if (!parent_id)
      return say`“${operator}”将日期从${change(toPeriod(props.old_begin_at, props.old_end_at), period)}`;
    const [dates, plan] = [toObjective("日期", id, DETAIL_TIME), toObjective("计划", id, PLAN)];
    return say`父目标日期已调整为“${period}”，日期和计划已不符，请调整${dates}和${plan}`;
  },

  [Types.SystemDeleteTaskForRelationship]: ({ task_name }) =>
    say`任务“${task_name}”被删除，汇总关系已自动取消，汇总数据已清零`,

  [Types.SystemResetObjectivePlan]: (props) => {
    const { objective_id, child_objective_id, parent_objective_id } = props;
    if (!child_objective_id && !parent_objective_id)
      return say`计划已调整，前往${toObjective("查看计划", objective_id, PLAN)}`;
    const other = child_objective_id
      ? childObjective(props.child_objective_name, child_objective_id)
      : parentObjective(props.parent_objective_name, parent_objective_id);
    return say`${other}的计划已调整，请前往${toObjective("确认计划", objective_id, PLAN)}是否一致`;
  },

  [Types.SystemDeleteObjective]: ({ child_id, child_name, aggregate_amount = 0, objective_name }) =>
    child_id
      ? say`子目标“${child_name}”已删除，其汇总上来的数量“${aggregate_amount}”被减去`
      : say`目标“${objective_name}”被删除，汇总关系已自动取消，汇总数据已清零`,

  [Types.SystemChangeObjectiveAdmin]: ({ operator, old_admin_member, new_admin_member }) =>
    say`${operator}将目标负责人由 ${old_admin_member} 调整为 ${new_admin_member}`,
};
