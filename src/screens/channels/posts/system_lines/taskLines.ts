import { TaskStatus } from "@/constants/channels";
import { Types } from "@/constants/posts";
import { getFullNameOfStaff, type Named } from "@/domain/staffNames";
import type { Id } from "@/records/common";

import { recoverTask } from "./linkActions";
import { link, say, timeOf, type LineContext, type LineWriter } from "./sentence";

/** Lines about changes to a task as a whole. */
export const taskLines: Record<string, LineWriter | undefined> = {
  [Types.SystemDelayChannel]: ({ operator, ...props }) => {
    const from = say`${timeOf(props.old_begin_at)} 至 ${timeOf(props.old_end_at)}`;
    const to = say`${timeOf(props.new_begin_at)} 至 ${timeOf(props.new_end_at)}`;
    return say`${operator}将任务从${from} 整体延期到 ${to}`;
  },

  [Types.SystemDeletedTask]: (props, context) => {
    const restorable = props.status === TaskStatus.Deleted && context.isMember;
    return {
      sentence: say`${getFullName(props.operator)}删除了${describeTask(props, context)}`,
      after: restorable ? link("  恢复任务", recoverTask(props.task_id as Id)) : undefined,
    };
  },

  [Types.SystemRestoreTask]: (props, context) =>
    say`${getFullName(props.operator)}恢复了${describeTask(props, context)}`,
};

const getFullName = (person: unknown) => getFullNameOfStaff(person as Named | undefined);

const describeTask = ({ task_id, task_name }: Record<string, unknown>, { channelId }: LineContext) =>
  task_id === channelId ? "本任务" : say`任务“${task_name}”`;
