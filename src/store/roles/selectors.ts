import { RoleName } from "@/constants/domain";

import type { RootState } from "../types";

/** Names of the user's roles in the current enterprise; null until they are loaded. */
export const getUserRoles = (state: RootState) => state.entities.roles.roles;

/** The features granted to the user in the current enterprise; null until they are loaded. */
export const getUserAuthorisedTokens = (state: RootState) => state.entities.roles.authorisedTokens;

/** Whether the roles allow a member to change the company, its departments and its members. */
export const isEnterpriseAdmin = (roles: string[] | null | undefined) => !!roles?.includes(RoleName.Admin);

export const isCurrentUserAdmin = (state: RootState) => isEnterpriseAdmin(getUserRoles(state));
