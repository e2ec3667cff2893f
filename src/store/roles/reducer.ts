import { StateName } from "@/constants/general";

import type { Action } from "../action";
import { handleReducerIds, handleReducerSet, reduceNextState } from "../reducerHelpers";

/** The user's roles and permissions in the current enterprise; null until they are loaded. */
export interface UserRoles {
  roles: string[] | null;
  /** The features that the service grants the user. */
  authorisedTokens: Set<string> | null;
}

const initialState: UserRoles = { roles: null, authorisedTokens: null };

/** Handles the RECEIVED_, ADDED_ and REMOVED_ actions of both lists, which `actions.ts` creates. */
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
