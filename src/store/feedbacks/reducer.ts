import { EnterpriseTypes, FeedbackTypes, UserTypes } from "@/constants/actionTypes";
import type { Feedback } from "@/records/organisation";

import type { Action } from "../action";

export interface FeedbacksState {
  /** The problem reports and suggestions that the user has sent, by id. */
  feedbacks: Record<string, Feedback | undefined>;
}

const initialState: FeedbacksState = { feedbacks: {} };

export function reducer(state = initialState, action: Action): FeedbacksState {
  switch (action.type) {
    case FeedbackTypes.RECEIVED_FEEDBACK:
      return action.data ? { feedbacks: { ...state.feedbacks, [action.data.id]: action.data } } : state;
    case EnterpriseTypes.CHECKOUT_ENTERPRISE:
    case UserTypes.LOGOUT_SUCCESS:
      return initialState;
    default:
      return state;
  }
}
