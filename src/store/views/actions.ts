import type { General } from "@/constants/general";
import { ViewTypes } from "@/constants/views";
import type { Id } from "@/records/common";
import type { ObjectiveExprRef } from "@/records/objectives";

import type { ChannelDraft, DownloadTaskInfo, SelectionOption } from "./types";

export const setServerUrl = (serverUrl: string) => ({ type: ViewTypes.SERVER_URL_CHANGED, serverUrl });

export const setDeepLinkURL = (url: string) => ({ type: ViewTypes.SET_DEEP_LINK_URL, url });

export const handleLoginIdChanged = (loginId: string) => ({ type: ViewTypes.LOGIN_ID_CHANGED, loginId });

export const handlePasswordChanged = (password: string) => ({ type: ViewTypes.PASSWORD_CHANGED, password });

export const handleVerifyCodeChanged = (verifyCode: string) => ({ type: ViewTypes.VERIFY_CODE, verifyCode });

export const handleCurrentViewNameChanged = (viewName: string) => ({
  type: ViewTypes.CURRENT_VIEW_NAME,
  viewName,
});

export const setFirstRegistered = (firstRegistered: boolean) => ({
  type: ViewTypes.SET_FIRST_REGISTERED,
  data: firstRegistered,
});

export const handlePostDraftChanged = (channelId: Id, draft: ChannelDraft) => ({
  type: ViewTypes.POST_DRAFT_CHANGED,
  channelId,
  draft,
});

export const addRecentEmoji = (emoji: string) => ({ type: ViewTypes.ADD_RECENT_EMOJI, emoji });

export const incrementEmojiPickerPage = () => ({ type: ViewTypes.INCREMENT_EMOJI_PICKER_PAGE });

export const addDownloadTask = (id: number, taskInfo: DownloadTaskInfo) => ({
  type: ViewTypes.ADD_DOWNLOAD_TASK,
  id,
  taskInfo,
});

export const deleteDownloadTask = (id: number) => ({ type: ViewTypes.DELETE_DOWNLOAD_TASK, id });

/** The year that the objective screens show, in digits. */
export const setCurrentYear = (year: string) => ({ type: ViewTypes.SET_CURRENT_YEAR, year });

export const receivedObjectiveExprRefs = (refs: Record<Id, ObjectiveExprRef[]>) => ({
  type: ViewTypes.SET_OBJ_EXPR_REFS,
  data: refs,
});

/** Sets the task list that is on screen. */
export const setCurrentCriteriaKey = (key: string) => ({
  type: ViewTypes.SET_CURRENT_CRITERIA_KEY,
  data: key,
});

export const setSelectionOptions = (options: SelectionOption[]) => ({
  type: ViewTypes.SET_SELECTION_OPTIONS,
  data: options,
});

export const addSelectionOption = (option: SelectionOption) => ({
  type: ViewTypes.ADD_SELECTION_OPTIONS,
  data: option,
});

export const deleteSelectionOption = (id: SelectionOption["id"]) => ({
  type: ViewTypes.DELETE_SELECTION_OPTIONS,
  id,
});

export const clearSelectionOption = () => ({ type: ViewTypes.CLEAR_SELECTION_OPTIONS });

type Creators = typeof import("./actions");

export type ViewsAction =
  | ReturnType<Creators[keyof Creators]>
  | { type: typeof General.STORE_REHYDRATION_COMPLETE }
  /** Dispatched when the app leaves the foreground. */
  | { type: typeof ViewTypes.DATA_CLEANUP };
