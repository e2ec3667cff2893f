import type { RootState } from "../types";

/** Names of the user's roles in the current enterprise; null until they are loaded. */
export const getUserRoles = (state: RootState) => state.entities.roles.roles;

/** What the user may do there; null until it is loaded. */
export const getUserAuthorisedTokens = (state: RootState) => state.entities.roles.authorisedTokens;
