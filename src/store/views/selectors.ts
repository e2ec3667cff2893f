import type { Id } from "@/records/common";

import type { RootState } from "../types";
import type { ChannelDraft } from "./types";

const emptyDraft: ChannelDraft = { message: "", mentionIds: new Set(), membersMap: {} };

export const getChannelDraft = (state: RootState, channelId: Id) =>
  state.views.channel.drafts[channelId] ?? emptyDraft;

/** The draft of a reply to a post. */
export const getThreadDraft = (state: RootState, rootId: number) =>
  state.views.thread.drafts[rootId] ?? emptyDraft;

/** The values that were entered on the sign-in screen. */
export const getLoginForm = (state: RootState) => state.views.login;

export const isFirstRegistered = (state: RootState) => state.views.user.firstRegistered;

export const getProfileImageUri = (state: RootState) => state.views.user.profileImageUri;

/** The server that was chosen before the sign-in. */
export const getServerUrl = (state: RootState) => state.views.selectServer.serverUrl;

export const getSelectionOptions = (state: RootState) => state.views.selection.options;

export const getStorePerfUrl = (state: RootState) => state.views.perf.perfUrl;

export const getCurrentYear = (state: RootState) => state.views.objective.currentYear;

export const getCurrentObjectiveExprRefs = (state: RootState, objectiveId: Id) =>
  state.views.objective.exprRefs[objectiveId];

export const getCurrentCriteriaKey = (state: RootState) => state.views.task.currentCriteriaKey;

/** From 0 to 1 while the file is being downloaded, else null. */
export const getFileDownloadProgress = (state: RootState, fileId: number) =>
  state.views.files.downloadTasks[fileId]?.progress ?? null;
