import { CommandTypes } from "@/constants/actionTypes";
import type { SlashCommand } from "@/records/messaging";

import type { Action } from "../action";
import { arrToIdProfileRecord } from "../dataHelpers";
import { combineArray } from "../reducerHelpers";

export interface CommandsState {
  commands: Record<string, SlashCommand | undefined>;
  /** In the order in which they were first received. */
  orderedCommandKeys: string[];
}

const initialState: CommandsState = { commands: {}, orderedCommandKeys: [] };

export function reducer(state = initialState, action: Action): CommandsState {
  if (action.type !== CommandTypes.RECEIVED_COMMANDS || !action.data?.length) return state;
  return {
    commands: { ...state.commands, ...arrToIdProfileRecord(action.data, (command) => command.key) },
    orderedCommandKeys: combineArray(
      state.orderedCommandKeys,
      action.data.map((command) => command.key),
    ),
  };
}
