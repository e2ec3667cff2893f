/** Slash commands. The client runs the "Front" commands, the service runs the "Rear" commands. */
import { z } from "zod";

import type { SlashCommand } from "../../../src/records/messaging";
import { isAdmin, ownChannel, readableChannel } from "../../core/access";
import { staffsOf } from "../../core/data";
import { route } from "../../core/http";
import { addPost, mentionProps } from "../../core/posts";
import { ids } from "../../core/shapes";
import { addMentioned } from "../messaging/members";

type Row = [key: string, name: string, hint: string, description: string, trigger: string];

const front: Row[] = [
  ["PageAddNotice", "提醒", "提醒内容", "新建提醒", "notice"],
  ["PageAddProgressReport", "汇报", "无", "填写进展汇报", "report"],
  ["PageAddChildChannel", "子任务", "任务名称", "新建子任务", "subtask"],
  ["PageViewChannelMember", "成员", "无", "查看参与人", "members"],
  ["PageViewEnterpriseDetail", "公司信息", "无", "查看公司信息", "company"],
  ["PageUpdateOrganization", "组织架构", "无", "查看组织架构", "organization"],
  ["PageAddDepartment", "添加部门", "无", "新建部门", "department"],
  ["PageInviteStaff", "邀请", "无", "邀请同事加入", "invite"],
  ["PageAddStaff", "添加员工", "无", "录入新员工", "staff"],
  ["PageAddStaffBatch", "批量添加", "无", "录入多名员工", "staffs"],
  ["PageViewSelfStaffDetail", "我的名片", "无", "查看自己的资料", "me"],
  ["PageUpdateAvatar", "换头像", "无", "更换头像", "avatar"],
  ["PageUpdatePhone", "换手机号", "无", "更换登录手机号", "phone"],
  ["PageUpdatePassword", "改密码", "无", "修改登录密码", "password"],
];
const rear: Row[] = [
  ["ViewAdmin", "管理员", "无", "查看公司管理员", "admins"],
  // Clients send this command as an ordinary message, which adds the mentioned people.
  ["AddChannelMember", "添加成员", "@同事", "把同事加入讨论", "add"],
  ["SendFlagPost", "标记", "消息内容", "发送消息并标记", "flag"],
  ["SendPrivatePost", "悄悄话", "@同事 消息内容", "只有提到的人能看到", "private"],
];
const onlyInTasks = ["PageAddProgressReport", "PageAddChildChannel"];
const onlyForAdmins = ["PageAddDepartment", "PageAddStaff", "PageAddStaffBatch"];

const all = [...front.map((row) => ["Front", row] as const), ...rear.map((row) => ["Rear", row] as const)];

route("GET /commands", ({ userId, query }): SlashCommand[] => {
  const { type, enterprise_id } = readableChannel(userId, query.channel_id ?? "");
  const available = isAdmin(enterprise_id, userId)
    ? all
    : all.filter(([, [key]]) => !onlyForAdmins.includes(key));
  return available.map(([action_type, [key, display_name, input_hint, input_desc, trigger]]) => ({
    key,
    display_name,
    triggers: [display_name, trigger],
    action_type,
    input_hint,
    input_desc,
    props: { forbidden: type !== "Task" && onlyInTasks.includes(key) },
  }));
});

const execution = z.object({
  command: z.string(),
  props: z.object({ mentionIds: ids.default([]) }).default({ mentionIds: [] }),
  channel_id: z.string(),
});

route("POST /commands/execute", ({ userId, body }) => {
  const {
    command,
    props: { mentionIds },
    channel_id,
  } = body(execution);
  const channel = ownChannel(userId, channel_id);
  const [word = "", ...rest] = command.slice(1).split(" ");
  const key = rear.find(([, name, , , trigger]) => word === name || word === trigger)?.[0];
  const message = rest.join(" ").trim();

  if (key === "ViewAdmin") {
    const admins = staffsOf(channel.enterprise_id).filter((s) => s.role === "Admin");
    return { type: "Post", command_key: key, data: admins };
  }
  const props = mentionProps(channel.enterprise_id, mentionIds);
  if (key === "SendFlagPost" && message) {
    addMentioned(channel, userId, mentionIds);
    addPost(channel, { user_id: userId, type: "custom_generic", message, props, flagged_by: [userId] });
  } else if (key === "SendPrivatePost" && message && mentionIds.length) {
    addMentioned(channel, userId, mentionIds);
    addPost(channel, {
      user_id: userId,
      type: "custom_private",
      message,
      props,
      only_for: [userId, ...mentionIds],
    });
  } else {
    return { type: "Error" };
  }
  return { type: "WSPost" };
});
