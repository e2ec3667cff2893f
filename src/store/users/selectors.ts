import { General } from "@/constants/general";
import type { Id } from "@/records/common";
import type { User } from "@/records/organisation";

import type { RootState } from "../types";

/** Empty if nobody is signed in. */
export const getCurrentUserId = (state: RootState) => state.entities.users.currentUserId;

export const getProfiles = (state: RootState) => state.entities.users.profiles;

export const getProfileById = (state: RootState, userId: Id) => getProfiles(state)[userId];

export const getCurrentUser = (state: RootState) => getProfileById(state, getCurrentUserId(state));

/** The app uses the language of the user's profile, not that of the phone. */
export const getCurrentLocale = (state: RootState) => getCurrentUser(state)?.locale || General.DEFAULT_LOCALE;

const noProps: Partial<User["props"]> = {};

export const getCurrentUserProfileProps = (state: RootState) => getCurrentUser(state)?.props ?? noProps;

export const getUserPropsLastEnterpriseId = (state: RootState) =>
  getCurrentUserProfileProps(state).last_enterprise_id ?? "";

export const getChannelsDisplayFinished = (state: RootState) =>
  getCurrentUserProfileProps(state).channel_display_finished ?? "";

export const getLatestGuideVersion = (state: RootState) =>
  getCurrentUserProfileProps(state).latest_guide_version ?? "";

export const getUserPropsRoles = (state: RootState) => getCurrentUserProfileProps(state).roles ?? "";

export const getUserPlatformType = (state: RootState) => getCurrentUserProfileProps(state).platformType ?? "";

/** Invitations addressed to the user. */
export const getInviteList = (state: RootState) => state.entities.users.inviteList;

export const getFirstInvite = (state: RootState) => getInviteList(state)[0] ?? null;
