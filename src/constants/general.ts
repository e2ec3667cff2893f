/** Names of app events (see `AppEventBus`), a few action types, and constants of the service. */
export const General = {
  CONFIG_CHANGED: "config_changed",
  SERVER_VERSION_CHANGED: "server_version_changed",
  POP_NOTIFICATION: "pop_notification",
  SWITCH_TO_COMPLETE_ENTERPRISE: "switch_to_complete_enterprise",
  REMOVE_OBJECTIVE: "remove_objective",
  REMOVE_TASKS: "remove_tasks",
  MODIFY_SYNC_DATA_STATUS: "modify_sync_data_status",
  CHECK_CONNECTION: "check_connection",
  PURGE_APP: "PURGE_APP",
  RESTART_APP: "RESTART_APP",
  STORE_REHYDRATION_COMPLETE: "store_hydation_complete",
  OFFLINE_STORE_PURGE: "offline_store_purge",
  PUSH_NOTIFY_APPLE_APP: "apple_rn",
  PUSH_NOTIFY_ANDROID_APP: "android_rn",
  USER_DATA_ORDER_UPDATE: { ASC: "SORT_BY_UPDATE_ASC", DESC: "SORT_BY_UPDATE_DESC" },
  DEFAULT_LOCALE: "zh-CN",
  DEFAULT_AUTOLINKED_URL_SCHEMES: ["http", "https", "ftp", "mailto", "tel"],
  TEAM_ADMIN_ROLE: "team_admin",
  CHANNEL_ADMIN_ROLE: "channel_admin",
  SYSTEM_ADMIN_ROLE: "system_admin",
  SYSTEM_USER_ACCESS_TOKEN_ROLE: "system_user_access_token",
  SYSTEM_POST_ALL_ROLE: "system_post_all",
  SYSTEM_POST_ALL_PUBLIC_ROLE: "system_post_all_public",
  PAGE_SIZE_DEFAULT: 60,
  PAGE_SIZE_MAXIMUM: 200,
  LOGS_PAGE_SIZE_DEFAULT: 10000,
  AUDITS_CHUNK_SIZE: 100,
  PROFILE_CHUNK_SIZE: 100,
  CHANNELS_CHUNK_SIZE: 50,
  TEAMS_CHUNK_SIZE: 50,
  JOBS_CHUNK_SIZE: 50,
  SEARCH_TIMEOUT_MILLISECONDS: 100,
  STATUS_INTERVAL: 60000,
  AUTOCOMPLETE_LIMIT_DEFAULT: 25,
  AUTOCOMPLETE_SPLIT_CHARACTERS: [".", "-", "_"],
  MENTION: "mention",
  OUT_OF_OFFICE: "ooo",
  OFFLINE: "offline",
  AWAY: "away",
  ONLINE: "online",
  DND: "dnd",
  PERMISSIONS_ALL: "all",
  PERMISSIONS_CHANNEL_ADMIN: "channel_admin",
  PERMISSIONS_TEAM_ADMIN: "team_admin",
  PERMISSIONS_SYSTEM_ADMIN: "system_admin",
  TEAM_GUEST_ROLE: "team_guest",
  TEAM_USER_ROLE: "team_user",
  CHANNEL_GUEST_ROLE: "channel_guest",
  CHANNEL_USER_ROLE: "channel_user",
  SYSTEM_GUEST_ROLE: "system_guest",
  SYSTEM_USER_ROLE: "system_user",
  ALLOW_EDIT_POST_ALWAYS: "always",
  ALLOW_EDIT_POST_NEVER: "never",
  ALLOW_EDIT_POST_TIME_LIMIT: "time_limit",
  DEFAULT_POST_EDIT_TIME_LIMIT: 300,
  RESTRICT_DIRECT_MESSAGE_ANY: "any",
  RESTRICT_DIRECT_MESSAGE_TEAM: "team",
  SWITCH_TO_DEFAULT_CHANNEL: "switch_to_default_channel",
  LOSE_USER_COOKIE: "lose_user_cookie",
  RESET_TO_CHANNEL_LIST: "reset_to_channel_list",
  POP_TODO_NOTIFICATION: "pop_todo_notification",
  POP_ANCESTOR_NODES: "pop_ancestor_nodes",
  INVALID_TASK_ID: "invalid_channel_id",
  SWITCH_TO_URL: "switch_to_url",
  DEFAULT_CHANNEL: "default",
  DM_CHANNEL: "D",
  OPEN_CHANNEL: "O",
  PRIVATE_CHANNEL: "P",
  GM_CHANNEL: "G",
  OFFLINE_STORE_RESET: "offline_store_reset",
  TEAMMATE_NAME_DISPLAY: {
    SHOW_USERNAME: "username",
    SHOW_NICKNAME_FULLNAME: "nickname_full_name",
    SHOW_FULLNAME: "full_name",
  },
  SPECIAL_MENTIONS: ["all", "channel", "here"],
  MAX_USERS_IN_GM: 8,
  MIN_USERS_IN_GM: 3,
  MAX_GROUP_CHANNELS_FOR_PROFILES: 50,
} as const;

export const SECOND = 1000;
export const MINUTE = 60 * SECOND;
export const HOUR = 60 * MINUTE;
export const DAY = 24 * HOUR;
export const WEEK = 7 * DAY;

/** The type of a generic collection action is one of these prefixes followed by the collection's name. */
export const ActionPrefix = {
  RECEIVED: "RECEIVED_",
  COVERED: "COVERED_",
  ADDED: "ADDED_",
  ADDED_ELEMENTS: "ADDED_ELEMENTS_",
  UPDATED: "UPDATED_",
  REMOVED_ELEMENTS: "REMOVED_ELEMENTS_",
  REMOVED: "REMOVED_",
  RESET: "RESET_",
} as const;

export const StateName = {
  Enterprises: { Enterprises: "Enterprises" },
  Departments: {
    Departments: "Departments",
    UserIdToDepartmentMemberRelations: "UserIdToDepartmentMemberRelations",
    DepartmentMemberRoles: "DepartmentMemberRoles",
    DepartmentIdToMemberRelations: "DepartmentIdToMemberRelations",
  },
  Roles: { Roles: "Roles", AuthorisedTokens: "AuthorisedTokens" },
} as const;

/** Names of app events, see `AppEventBus`. */
export const EventLabel = {
  LoadMorePostChannelList: "LoadMorePostChannelList",
  ResetToRootWhileRemoveChannels: "ResetToRootWhileRemoveChannels",
  PopSearchOnEndReached: "PopSearchOnEndReached",
  UpdateInvites: "UpdateInvites",
  KeyboardOpen: "KeyboardOpen",
  QELInit: "QELInit",
} as const;

/** The purposes of verification codes that are sent by text message. */
export const SMSType = {
  MessageChange: "message_change",
  SignIn: "sign_in",
  SignException: "sign_exception",
  SignUp: "sign_up",
  PasswordChange: "password_change",
  PhoneChange: "phone_change",
  InviteSend: "invite_send",
  InviteSendRegister: "invite_send_register",
  IdentityValidation: "identity_validation",
  BindingPhone: "binding_phone",
  SignInPre: "sign_in_pre",
} as const;

export const ViewNameToSMSType = {
  SignUp: "sign_up",
  ModifyPhone: "phone_change",
  ForgotPassword: "password_change",
  BindPhone: "binding_phone",
  VERIFY_LOGIN: "sign_in_pre",
} as const;

export const SizePerPage = {
  ChannelSize: 20,
  NoticeSize: 50,
  SendingSize: 300,
} as const;

export const HttpStatus = {
  OK: "OK",
} as const;

export const TopBar = {
  PaddingHorizontal: 16,
  BackIconSize: 18,
  BackTextSize: 18,
} as const;

/** Characters that open a list of suggestions while the user writes a message. */
export const KeyWord = {
  CommandKey: "/",
  AtKey1: "＠",
  AtKey2: "@",
} as const;

/** The path of the assistant's avatar on the server. */
export const DefaultUserIcon = "images/formal/kobi_small.png";

/** The assistant's user id on the server that this build connects to. */
export const DefaultUserId = process.env.EXPO_PUBLIC_ASSISTANT_USER_ID ?? "7t4mh9qkzjrw3e8xncysu5obda";
