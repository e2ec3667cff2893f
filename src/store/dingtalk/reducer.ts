import { DingTalkType } from "@/constants/actionTypes";

import type { Action } from "../action";
import { combineMaps, reduceNextState } from "../reducerHelpers";

export interface DingtalkState {
  /** The conversation that the app was opened from, as the service describes it. */
  conversationInfo: Record<string, unknown> | null;
}

const initialState: DingtalkState = { conversationInfo: null };

export function reducer(state = initialState, action: Action): DingtalkState {
  switch (action.type) {
    case DingTalkType.RECEIVE_CONVERSATION_INFO:
      return reduceNextState({ conversationInfo: action.data }, state);
    case DingTalkType.UPDATE_CONVERSATION_INFO:
      return reduceNextState(
        { conversationInfo: combineMaps(state.conversationInfo, action.updateInfo) },
        state,
      );
    default:
      return state;
  }
}
