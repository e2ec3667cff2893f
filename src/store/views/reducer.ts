import { EnterpriseTypes, UserTypes } from "@/constants/actionTypes";
import { AppConfig } from "@/constants/appConfig";
import { General } from "@/constants/general";
import { ViewTypes } from "@/constants/views";
import { deviceLanguage } from "@/platform/deviceInfo";
import type { Id } from "@/records/common";
import type { ObjectiveExprRef } from "@/records/objectives";

import type { Action } from "../action";
import { reduceNextState, removeMapByKeys } from "../reducerHelpers";
import type { ChannelDraft, DownloadTaskInfo, SelectionOption } from "./types";

/** State of screens and forms that outlives the screen. */
export interface ViewsState {
  channel: {
    displayName: string;
    drafts: Record<Id, ChannelDraft | undefined>;
    /** The user who wrote the drafts. The drafts are kept after a sign-out. */
    authorId: Id;
    loading: boolean;
  };
  emoji: { emojiPickerCustomPage: number };
  files: { downloadTasks: Record<string, DownloadTaskInfo | undefined> };
  i18n: { locale: string };
  login: { loginId: string; password: string; verifyCode: string; currentViewName: string };
  objective: { currentYear: string; exprRefs: Record<Id, ObjectiveExprRef[] | undefined> };
  /** The most recently used emoji comes first. */
  recentEmojis: string[];
  root: { deepLinkURL: string; hydrationComplete: boolean };
  selectServer: { serverUrl: string };
  selection: { options: SelectionOption[] };
  thread: { drafts: Record<string, ChannelDraft | undefined> };
  user: { firstRegistered: boolean; profileImageUri: string };
  perf: { perfUrl: string };
  task: { currentCriteriaKey: string | null };
}

const createInitialState = (): ViewsState => ({
  channel: { displayName: "", drafts: {}, authorId: "", loading: false },
  emoji: { emojiPickerCustomPage: 0 },
  files: { downloadTasks: {} },
  i18n: { locale: deviceLanguage },
  login: { loginId: "", password: "", verifyCode: "", currentViewName: "" },
  objective: { currentYear: String(new Date().getFullYear()), exprRefs: {} },
  recentEmojis: [],
  root: { deepLinkURL: "", hydrationComplete: false },
  selectServer: { serverUrl: AppConfig.DefaultServerUrl },
  selection: { options: [] },
  thread: { drafts: {} },
  user: { firstRegistered: false, profileImageUri: "" },
  perf: { perfUrl: "" },
  task: { currentCriteriaKey: null },
});

export function reducer(state = createInitialState(), action: Action): ViewsState {
  const change = <K extends keyof ViewsState>(view: K, members: Partial<ViewsState[K]>): ViewsState =>
    reduceNextState(
      { ...state, [view]: reduceNextState({ ...state[view], ...members }, state[view]) },
      state,
    );

  switch (action.type) {
    case ViewTypes.POST_DRAFT_CHANGED:
      return change("channel", { drafts: { ...state.channel.drafts, [action.channelId]: action.draft } });
    case ViewTypes.INCREMENT_EMOJI_PICKER_PAGE:
      return change("emoji", { emojiPickerCustomPage: state.emoji.emojiPickerCustomPage + 1 });
    case ViewTypes.ADD_DOWNLOAD_TASK:
      return change("files", {
        downloadTasks: { ...state.files.downloadTasks, [action.id]: action.taskInfo },
      });
    case ViewTypes.DELETE_DOWNLOAD_TASK:
      return change("files", { downloadTasks: removeMapByKeys(state.files.downloadTasks, [action.id]) });
    case UserTypes.RECEIVED_ME: {
      const { id, locale } = action.data;
      const next = change("i18n", { locale });
      if (id === state.channel.authorId) return next;
      return { ...next, channel: { ...state.channel, drafts: {}, authorId: id } };
    }
    case ViewTypes.LOGIN_ID_CHANGED:
      return change("login", { loginId: action.loginId.trim() });
    case ViewTypes.PASSWORD_CHANGED:
      return change("login", { password: action.password });
    case ViewTypes.VERIFY_CODE:
      return change("login", { verifyCode: action.verifyCode });
    case ViewTypes.CURRENT_VIEW_NAME:
      return change("login", { currentViewName: action.viewName });
    case ViewTypes.SET_CURRENT_YEAR:
      return change("objective", { currentYear: action.year });
    case ViewTypes.SET_OBJ_EXPR_REFS:
      return change("objective", { exprRefs: { ...state.objective.exprRefs, ...action.data } });
    case ViewTypes.ADD_RECENT_EMOJI: {
      const others = state.recentEmojis.filter((emoji) => emoji !== action.emoji);
      return { ...state, recentEmojis: [action.emoji, ...others] };
    }
    case ViewTypes.SET_DEEP_LINK_URL:
      return change("root", { deepLinkURL: action.url });
    case General.STORE_REHYDRATION_COMPLETE:
      return change("root", { hydrationComplete: true });
    case ViewTypes.SERVER_URL_CHANGED:
      return change("selectServer", { serverUrl: action.serverUrl });
    case ViewTypes.ADD_SELECTION_OPTIONS:
      return change("selection", { options: [...state.selection.options, action.data] });
    case ViewTypes.SET_SELECTION_OPTIONS:
      return change("selection", { options: action.data });
    case ViewTypes.DELETE_SELECTION_OPTIONS:
      return change("selection", { options: state.selection.options.filter(({ id }) => id !== action.id) });
    case ViewTypes.CLEAR_SELECTION_OPTIONS:
      return change("selection", { options: [] });
    case ViewTypes.SET_FIRST_REGISTERED:
      return change("user", { firstRegistered: action.data });
    case ViewTypes.SET_CURRENT_CRITERIA_KEY:
      return change("task", { currentCriteriaKey: action.data });
    case EnterpriseTypes.CHECKOUT_ENTERPRISE: {
      const { perf, task } = createInitialState();
      return { ...state, perf, task };
    }
    case UserTypes.LOGOUT_SUCCESS: {
      const { emoji, i18n, login, perf, task } = createInitialState();
      const objective = { ...state.objective, currentYear: "" };
      const user = { ...state.user, firstRegistered: false };
      return { ...state, emoji, i18n, login, objective, perf, task, user };
    }
    default:
      return state;
  }
}
