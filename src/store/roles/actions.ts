import { ActionPrefix, StateName } from "@/constants/general";

const { Roles, AuthorisedTokens } = StateName.Roles;

export const receivedUserRoles = (names: string[]) => ({
  type: `${ActionPrefix.RECEIVED}${Roles}` as const,
  data: { ids: names },
});

export const addedUserRoles = (names: string[]) => ({
  type: `${ActionPrefix.ADDED}${Roles}` as const,
  data: { ids: names },
});

export const removedUserRoles = (idMap: Record<string, boolean>) => ({
  type: `${ActionPrefix.REMOVED}${Roles}` as const,
  data: { idMap },
});

/** A service may omit the list if it grants nothing. */
export const receivedAuthorisedTokens = (tokens: string[] | null | undefined) => ({
  type: `${ActionPrefix.RECEIVED}${AuthorisedTokens}` as const,
  data: tokens ?? [],
});

export const addedUserAuthorisedTokens = (tokens: string[]) => ({
  type: `${ActionPrefix.ADDED}${AuthorisedTokens}` as const,
  data: tokens,
});

export const removedUserAuthorisedTokens = (tokens: string[]) => ({
  type: `${ActionPrefix.REMOVED}${AuthorisedTokens}` as const,
  data: tokens,
});

type Creators = typeof import("./actions");

export type RolesAction = ReturnType<Creators[keyof Creators]>;
