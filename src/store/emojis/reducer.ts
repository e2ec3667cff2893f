import { UserTypes } from "@/constants/actionTypes";
import type { Id } from "@/records/common";

import type { Action } from "../action";

export interface CustomEmoji {
  id: Id;
  name: string;
}

export interface EmojisState {
  customEmoji: Record<Id, CustomEmoji | undefined>;
  /** Names for which the service has no emoji. */
  nonExistentEmoji: Set<string>;
}

const initialState: EmojisState = { customEmoji: {}, nonExistentEmoji: new Set() };

export function reducer(state = initialState, action: Action): EmojisState {
  return action.type === UserTypes.LOGOUT_SUCCESS ? initialState : state;
}
