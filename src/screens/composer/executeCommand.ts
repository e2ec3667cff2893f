import {
  createEphemeralViewAdminsPost,
  createEphemeralViewChannelMembersPost,
  executeCommand as executeOnService,
  getCommands,
} from "@/actions/system/commands";
import { KeyWord } from "@/constants/general";
import { getFormatter } from "@/i18n/translations";
import { alert } from "@/navigation/alert";
import { showModal } from "@/navigation/helpers";
import { makeSameScreenCheck } from "@/navigation/nav";
import type { Id } from "@/records/common";
import type { SlashCommand } from "@/records/messaging";
import { getOrderedCommands } from "@/store/commands/selectors";
import type { Dispatch, Thunk } from "@/store/types";
import { getCurrentLocale, getCurrentUserId } from "@/store/users/selectors";
import { createTaskByForm } from "@/ui/tasks/createTaskByForm";
import { replaceEmojiCodes } from "@/ui/text/emojis";

interface CommandContext {
  dispatch: Dispatch;
  channelId: Id;
  userId: Id;
  /** The text after the command's name. */
  input: string;
}

/** The commands that open something on this device, by key. */
const clientCommands: Record<string, ((context: CommandContext) => unknown) | undefined> = {
  PageViewEnterpriseDetail: () => showModal("EnterpriseView"),
  PageAddDepartment: () => showModal("CreateDepartment"),
  PageUpdateOrganization: () => showModal("Enterprise"),
  PageInviteStaff: () => showModal("InviteMember"),
  PageAddStaff: () => showModal("CreateProfile"),
  PageAddStaffBatch: () => showModal("CreateProfile"),
  PageUpdatePhone: () => showModal("ModifyPhone"),
  PageUpdatePassword: () => showModal("PasswordSetting"),
  PageUpdateAvatar: ({ userId }) =>
    showModal("EditProfile", { userId, additionalOperates: { handleOperateAvatar: 1 } }),
  PageViewSelfStaffDetail: ({ userId }) => showModal("StaffProfile", { userId }),
  PageAddNotice: ({ input, channelId }) => showModal("NoticeForm", { name: input, channelId }),
  PageViewChannelMember: ({ dispatch, channelId }) =>
    dispatch(createEphemeralViewChannelMembersPost(channelId)),
  // A task has the id of its channel.
  PageAddProgressReport: ({ channelId }) =>
    showModal("ReportForm", { title: "新建进展汇报", taskId: channelId }),
  PageAddChildChannel: ({ dispatch, input, channelId }) =>
    dispatch(createTaskByForm({ name: input, parentId: channelId })),
};

/**
 * "message": the text is sent as a message, because it is not a command or the service does not run it. "refused": the
 * text must not be sent.
 */
type Outcome = "done" | "message" | "refused";

interface CommandMessage {
  message: string;
  mention_ids: Id[];
}

/** Also matches the characters that Chinese keyboards have on the slash key, and invisible characters before them. */
const commandStart = /^[\s\p{C}]*[/／、]/u;

export const looksLikeCommand = (message: string) => commandStart.test(message);

/** Runs a text that looks like a command. */
export const executeCommand =
  (commandMessage: CommandMessage, channelId: Id): Thunk<Promise<Outcome>> =>
  async (dispatch, getState) => {
    const { message } = commandMessage;
    const isHere = makeSameScreenCheck();
    let commands = getOrderedCommands(getState());
    // Without the list of commands, a private message looks like a message to everybody. The stored list may be from
    // another channel, where other commands are forbidden.
    if (!commands.length || findCommand(commands, message)) {
      const { data, error } = await dispatch(getCommands(channelId));
      if (error) return refuse("指令加载失败", "请检查网络后重试");
      commands = data;
    }
    const command = findCommand(commands, message);
    // When the user has left the screen, a command that opens a form stays in the draft.
    if (command?.action_type === "Front" && !isHere()) return "refused";
    const outcome = command ? await dispatch(runCommand(command, commandMessage, channelId)) : "message";
    const privateCommand = outcome === "message" && findPrivateCommand(commands, message);
    if (!privateCommand) return outcome;
    const format = `${KeyWord.CommandKey}${privateCommand.display_name} ${privateCommand.input_hint}`;
    return refuse("消息没有发出", `请按此格式填写：${format}`);
  };

/** Finds the command for private messages even in a wrong format, because such a text must not be sent to everybody. */
function findPrivateCommand(commands: SlashCommand[], message: string) {
  const [first = ""] = message.replace(commandStart, "").split(/[\s\p{C}@＠]/u, 1);
  const word = first.toLowerCase();
  return commands.find(
    ({ key, triggers }) =>
      key === "SendPrivatePost" && triggers.some((trigger) => trigger.toLowerCase() === word),
  );
}

const getWord = (message: string) => message.slice(KeyWord.CommandKey.length).split(" ", 1)[0]!;

const findCommand = (commands: SlashCommand[], message: string) =>
  message.startsWith(KeyWord.CommandKey)
    ? commands.findLast(({ triggers }) => triggers.includes(getWord(message)))
    : undefined;

const runCommand =
  (command: SlashCommand, { message, mention_ids }: CommandMessage, channelId: Id): Thunk<Promise<Outcome>> =>
  async (dispatch, getState) => {
    if (command.props.forbidden) return refuse(`“${command.display_name}”在这里不可用`);

    if (command.action_type === "Rear")
      return dispatch(executeServerCommand(command.key, { message, mention_ids }, channelId));
    const open = clientCommands[command.key];
    const input = replaceEmojiCodes(
      message.slice(KeyWord.CommandKey.length + getWord(message).length).trim(),
    );
    void open?.({ dispatch, channelId, userId: getCurrentUserId(getState()), input });
    return open ? "done" : "message";
  };

const executeServerCommand =
  (key: string, { message, mention_ids }: CommandMessage, channelId: Id): Thunk<Promise<Outcome>> =>
  async (dispatch, getState) => {
    // Sending the text as a message already adds the mentioned people to the channel.
    if (key === "AddChannelMember") return "message";

    const { data, error } = await dispatch(
      executeOnService({ command: message, props: { mentionIds: mention_ids }, channel_id: channelId }),
    );
    if (data === null || data?.type === "OK" || data?.type === "WSPost") return "done";
    if (data?.type === "Post" && data.command_key === "ViewAdmin") {
      void dispatch(createEphemeralViewAdminsPost(channelId, data.data ?? []));
      return "done";
    }
    if (data?.type === "Error" || data?.type === "Post") return "message";
    // The text is not sent as a message: the command may have run nevertheless, and the text is not for the channel.
    const { formatMessage } = getFormatter(getCurrentLocale(getState()));
    const title = formatMessage({ id: "mobile.commands.error_title" });
    return refuse(title, error?.server_error_id ? error.message : "请检查网络后重试");
  };

function refuse(title: string, reason?: string): Outcome {
  alert(title, reason);
  return "refused";
}
