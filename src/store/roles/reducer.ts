import { StateName } from "@/constants/general";

import type { Action } from "../action";
import { handleReducerIds, handleReducerSet, reduceNextState } from "../reducerHelpers";

/** What the user is and may do in the current enterprise; null until it is loaded. */
export interface UserRoles {
  roles: string[] | null;
  /** The features that the service grants the user. */
  authorisedTokens: Set<string> | null;
}

const initialState: UserRoles = { roles: null, authorisedTokens: null };

/** RECEIVED_, ADDED_ and REMOVED_ of both lists, as `actions.ts` makes them. */
export function reducer(state = initialState, action: Action): UserRoles {
  const { Roles, AuthorisedTokens } = StateName.Roles;
  const { data } = action as { data?: string[] };
  return reduceNextState(
    {
      roles: handleReducerIds(state.roles, action, Roles),
      authorisedTokens: handleReducerSet(state.authorisedTokens, action.type, data, AuthorisedTokens),
    },
    state,
  );
}
