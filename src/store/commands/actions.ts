import { CommandTypes } from "@/constants/actionTypes";
import type { SlashCommand } from "@/records/messaging";

export const receivedCommands = (commands: SlashCommand[]) => ({
  type: CommandTypes.RECEIVED_COMMANDS,
  data: commands,
});

export type CommandsAction = ReturnType<typeof receivedCommands>;
