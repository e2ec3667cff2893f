import { toList } from "@/common/parse";
import { CHANNEL_TYPE } from "@/constants/channels";
import { Status } from "@/constants/domain";
import { Types } from "@/constants/posts";
import { transformPriority } from "@/domain/channels";
import type { Id } from "@/records/common";
import { addPeopleToChannel } from "@/ui/pickers/choose";

import { goToChannel, removeAddedMembers } from "./linkActions";
import { link, namesOf, say, timeOf, type LineContext, type LineWriter } from "./sentence";

/** Lines about changes to a task or its channel. They stay the same when their post is recalled. */
export const channelLines: Record<string, LineWriter | undefined> = {
  [Types.SystemCreateChannel]: ({ name, purpose }, { channelId, isMember, isCompanyChat, person }) => ({
    sentence: [],
    below: [
      person ? say`${person}发起“${name}”任务${purpose ? say`，目标：“${purpose}”` : ""}` : [],
      isMember && !isCompanyChat ? [link(" 邀请同事参与", addPeopleToChannel(channelId))] : [],
    ],
  }),

  [Types.SystemAddToChannel]: (
    { operator, members, channel_type },
    { channelId, isMember, isCompanyChat },
  ) => {
    const joined = say`${namesOf(members)}加入${getChannelTypeName(channel_type)}`;
    const undo = isMember && !isCompanyChat && link(" 撤销", removeAddedMembers(channelId, members));
    return { sentence: say`${operator ? say`${operator}邀请` : ""}${joined}${undo}`, whole: true };
  },

  [Types.SystemRemoveFromChannel]: ({ operator, members, channel_type }) => {
    const channelType = getChannelTypeName(channel_type);
    const idOf = (person: unknown) => (person as { user_id?: Id } | null | undefined)?.user_id;
    return toList(members).some((member) => idOf(member) === idOf(operator))
      ? say`${operator}退出该${channelType}`
      : say`${operator}将${namesOf(members)}移出${channelType}`;
  },

  [Types.SystemPatchChannel]: ({ operator, new_name, new_purpose }) => {
    if (new_name) return say`${operator}将任务名称修改为${new_name}`;
    return new_purpose ? say`${operator}将任务描述修改为${new_purpose}` : null;
  },

  [Types.SystemBeginAtChannel]: (props, context) => {
    const [from, to] = [timeOf(props.old_begin_at), timeOf(props.new_begin_at)];
    if (props.operator) return say`${props.operator}将起始时间由 ${from} 变更为 ${to}`;
    const head = getTimeModifiedChannelHead(props, "起始时间变更", context);
    return say`${head}，本任务起始时间由 ${from} 调整为 ${to}`;
  },

  [Types.SystemEndAtChannel]: (props, context) => {
    const from = props.old_end_at ? timeOf(props.old_end_at) : "";
    const to = timeOf(props.new_end_at);
    if (props.operator)
      return props.old_end_at
        ? say`${props.operator}将截止时间由 ${from} 变更为 ${to}`
        : say`${props.operator}调整截止时间为 ${to}`;
    const head = getTimeModifiedChannelHead(props, "截止时间变更", context);
    return say`${head}，本任务截止时间由 ${from} 调整为 ${to}`;
  },

  [Types.SystemTimeAtChannel]: (props, context) => {
    const head = getTimeModifiedChannelHead({ ...props, child_added: true }, "", context);
    const begin = say`本任务起始时间由 ${timeOf(props.old_begin_at)} 调整为 ${timeOf(props.new_begin_at)}`;
    const end = say`本任务截止时间由 ${timeOf(props.old_end_at)} 调整为 ${timeOf(props.new_end_at)}`;
    return say`${head}，${begin}，${end}`;
  },

  [Types.SystemChangeChannelAdmin]: ({ operator, old_admin_member, new_admin_member }) =>
    old_admin_member
      ? say`${operator}将任务负责人由 ${old_admin_member} 调整为 ${new_admin_member}`
      : say`${operator}指定 ${new_admin_member} 为任务负责人`,

  [Types.SystemPriorityChannel]: ({ operator, old_priority, new_priority }) => {
    const [from, to] = [old_priority, new_priority].map((one) => transformPriority(one as number));
    return say`${operator}将任务优先级由 ${from} 调整为 ${to}`;
  },

  [Types.SystemProgressChannel]: ({ operator, channel, old_progress = 0, new_progress = 0 }) =>
    channel
      ? say`子任务"${channel}"的目标当前值由 ${old_progress}% 调整到 ${new_progress}%`
      : say`${operator}将目标当前值从 ${old_progress}% 调整到 ${new_progress}%`,

  [Types.SystemFinishChannel]: ({ operator, channel, childChannel }) => {
    if (channel) return say`上级任务状态标识为完成, 此任务状态标识为完成`;
    return childChannel ? say`子任务"${childChannel}"已完成` : say`${operator}将任务状态标识为完成`;
  },

  [Types.SystemReopenChannel]: ({ operator, channel }) =>
    channel ? say`下级任务打开, 此任务打开` : say`${operator} 打开了此任务`,

  [Types.SystemUpdateStepStatus]: ({ operator, status, content }) =>
    say`${operator} ${status === Status.OPEN ? "打开" : "完成"}了清单"${content}"`,

  [Types.SystemDeleteStep]: ({ operator, content }) => say`${operator} 删除了清单"${content}"`,

  [Types.SystemUpdateRisky]: ({ operator, new_risky }) =>
    say`${operator}${new_risky ? "标记了" : "取消了"}任务的"有风险"标记`,

  [Types.SystemUpdateGoalValue]: ({ operator, channel, old_goal_value, goal_value, goal_unit }) => {
    const [from, to] = [say`${old_goal_value || 0}${goal_unit}`, say`${goal_value || 0}${goal_unit}`];
    return channel
      ? say`子任务"${channel}"的目标当前值由 ${from} 调整到 ${to}`
      : say`${operator}将任务目标当前值从 ${from} 调整到 ${to}`;
  },

  [Types.SystemRemoveGoal]: ({ operator }) => say`${operator} 清除了任务目标`,

  [Types.SystemUpdateCustomStatus]: ({ operator, old_custom_status, custom_status }) =>
    say`${operator} 将任务状态由  ${old_custom_status} 调整为 ${custom_status}`,
};

const getChannelTypeName = (type: unknown) => (type === CHANNEL_TYPE.OBJECTIVE ? "目标" : "任务");

/** Names the subtasks that have changed the task's dates. Subtasks under this channel can be opened. */
function getTimeModifiedChannelHead(
  { channels, channel, child_added }: Record<string, unknown>,
  change: string,
  { descendantIds }: LineContext,
) {
  const changedChannels = Array.isArray(channels) ? channels : [channel];
  const names = changedChannels.filter(Boolean).flatMap((entry: { id: Id }, i) => {
    const name = descendantIds.includes(entry.id) ? link(entry, goToChannel(entry.id)) : entry;
    return say`${i ? "，" : ""}“${name}”`;
  });
  return child_added ? say`新增子任务${names}` : say`子任务${names}${change}`;
}
