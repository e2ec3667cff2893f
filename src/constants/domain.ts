import { Status as PostStatus, TypePrefix, Types } from "./posts";

// Values of the service's API. The lists are complete on purpose: they include values that no screen uses.

export const RequestStatus = {
  NOT_STARTED: "not_started",
  STARTED: "started",
  SUCCESS: "success",
  FAILURE: "failure",
  CANCELLED: "cancelled",
} as const;

/** Events that the server sends over the socket, or when the client catches up on missed events. */
export const WebsocketEvents = {
  TYPING: "typing",
  STOP_TYPING: "stop_typing",
  HELLO: "hello",
  STATUS_CHANGE: "status_change",
  WEBRTC: "webrtc",
  CONFIG_CHANGED: "config_changed",
  INCREASE_POST_VISIBILITY_BY_ONE: "increase_post_visibility_by_one",
  CLEAR_ALL_DATA: "clear_all_data",
  ENTERPRISE_UPDATED: "enterprise_updated",
  ENTERPRISE_FIELD_UPDATED: "enterprise_field_updated",
  ENTERPRISE_REMOVED: "enterprise_removed",
  ENTERPRISE_PROPS_UPDATED: "enterprise_props_updated",
  STAFFS_ADDED: "staffs_added",
  STAFFS_REMOVED: "staffs_removed",
  STAFF_UPDATED: "staff_updated",
  STAFFS_ROLE_UPDATED: "staffs_role_updated",
  USER_PHONE_CHANGED: "user_phone_changed",
  AUTHORIZATION_UPDATED: "authorization_updated",
  SCOPE_MEMBERS_UPDATED: "scope_members_updated",
  DEPARTMENT_CREATED: "department_created",
  DEPARTMENT_REMOVED: "department_removed",
  DEPARTMENT_UPDATED: "department_updated",
  DEPARTMENT_ROOT_NAME_UPDATED: "department_root_name_updated",
  DEPARTMENT_MEMBERS_ADDED: "department_members_added",
  DEPARTMENT_MEMBERS_MOVED: "department_members_moved",
  DEPARTMENT_MEMBERS_REMOVED: "department_members_removed",
  DEPARTMENT_MEMBERS_UPDATED_MANAGER: "department_members_updated_manager",
  NOTICE_CREATED: "notice_created",
  NOTICE_UPDATED: "notice_updated",
  NOTICE_REMOVED: "notice_removed",
  NOTICE_SENDING: "notice_sending",
  DELETE_NOTICE_SENDINGS: "delete_notice_sendings",
  DEAL_NOTICE_SENDINGS: "deal_notice_sendings",
  PRETREAT_NOTICE_SENDING: "pretreat_notice_sending",
  CHANNEL_PINNED: "channel_pinned",
  CHANNEL_DISTURBING: "channel_disturbing",
  CHANNEL_UPDATE: "channel_update",
  CHANNEL_QUIT: "channel_quit",
  TASK_CREATED: "task_created",
  TASKS_CREATED: "tasks_created",
  TASK_PARENTS_ADD_CHILD: "task_parents_add_child",
  TASK_PARENTS_ADD_CHILDREN: "task_parents_add_children",
  TASK_JOIN: "task_join",
  TASK_LEAVE: "task_leave",
  TASK_LINK_PARENTS: "task_link_parents",
  TASK_PARENTS_LINK_CHILD: "task_parents_link_child",
  TASK_REMOVE_PARENTS: "task_remove_parents",
  TASK_PARENTS_REMOVE_CHILD: "task_parents_remove_child",
  TASK_WATCH: "task_watch",
  TASK_DELETED: "task_deleted",
  TASK_ORDER: "task_order",
  TASK_UPDATED: "task_updated",
  WORK_HOURS_UPDATED: "work_hours_updated",
  WORK_HOURS_DELETED: "work_hours_deleted",
  POSTED: "posted",
  POSTS_FLAGGED: "posts_flagged",
  POST_RECALL: "post_recall",
  POST_READ: "post_read",
  POST_DELETED: "post_deleted",
  POST_READ_SYNC: "post_read_sync",
  FILES_DELETED: "files_deleted",
  FILES_NORMAL: "files_normal",
  FILE_RENAME: "file_rename",
  FILE_PREVIEWABLE: "file_previewable",
  INVITE_DEAL: "invite_deal",
  INVITE_CANCEL: "invite_cancel",
  INVITE_SUCCESS: "invite_success",
  INVITE_ACCEPT: "invite_accept",
  INVITE_REJECT: "invite_reject",
  REPORT_MODIFY: "report_modify",
  REPORT_DELETE: "report_delete",
  REPORT_CREATE: "report_create",
  REPORT_READ: "report_read",
  STEP_CREATED: "step_created",
  STEP_UPDATED: "step_updated",
  STEP_DELETED: "step_deleted",
  OBJECTIVE_CREATED: "objective_created",
  OBJECTIVE_PARENTS_ADD_CHILD: "objective_parents_add_child",
  OBJECTIVE_UPDATED: "objective_updated",
  OBJECTIVE_JOIN: "objective_join",
  OBJECTIVE_LEAVE: "objective_leave",
  OBJECTIVE_LINK_PARENTS: "objective_link_parents",
  OBJECTIVE_PARENTS_LINK_CHILD: "objective_parents_link_child",
  OBJECTIVE_REMOVE_PARENTS: "objective_remove_parents",
  OBJECTIVE_PARENTS_REMOVE_CHILD: "objective_parents_remove_child",
  OBJECTIVE_DELETED: "objective_deleted",
  OBJECTIVE_PLAN_UPDATED: "objective_plan_updated",
  OBJECTIVE_PLAN_CREATED: "objective_plan_created",
  OBJECTIVE_PLAN_REMOVED: "objective_plan_removed",
  OBJECTIVE_PLAN_RESETED: "objective_plan_reseted",
  OBJECTIVE_TASK_CREATED: "objective_task_created",
  OBJECTIVE_TASK_UPDATED: "objective_task_updated",
  OBJECTIVE_TASK_DELETED: "objective_task_deleted",
  GUIDE_DEMO_CREATED: "guide_demo_created",
  PerformanceTodoCount: "perf_todo_count",
  ENTRANCE_ADDED: "entrance_added",
  ENTRANCES_UPDATED: "entrances_updated",
  ENTRANCE_DELETED: "entrance_deleted",
  FILTER_ADDED: "filter_added",
  FILTER_UPDATED: "filter_updated",
  FILTER_DELETED: "filter_deleted",
  DATA_META_UPDATED: "data_meta_updated",
} as const;

const PostTypes = {
  CHANNEL_DELETED: "system_channel_deleted",
  DISPLAYNAME_CHANGE: "system_displayname_change",
  CONVERT_CHANNEL: "system_convert_channel",
  EPHEMERAL: Types.SystemEphemeral,
  EPHEMERAL_ADD_TO_CHANNEL: "system_ephemeral_add_to_channel",
  HEADER_CHANGE: "system_header_change",
  PURPOSE_CHANGE: "system_purpose_change",
  JOIN_LEAVE: "system_join_leave",
  JOIN_CHANNEL: "system_join_channel",
  GUEST_JOIN_CHANNEL: "system_guest_join_channel",
  LEAVE_CHANNEL: "system_leave_channel",
  ADD_REMOVE: "system_add_remove",
  ADD_TO_CHANNEL: Types.SystemAddToChannel,
  ADD_GUEST_TO_CHANNEL: "system_add_guest_to_chan",
  REMOVE_FROM_CHANNEL: Types.SystemRemoveFromChannel,
  JOIN_TEAM: "system_join_team",
  LEAVE_TEAM: "system_leave_team",
  ADD_TO_TEAM: "system_add_to_team",
  REMOVE_FROM_TEAM: "system_remove_from_team",
  COMBINED_USER_ACTIVITY: "system_combined_user_activity",
  ME: "me",
  ADD_BOT_TEAMS_CHANNELS: "add_bot_teams_channels",
  CustomGeneric: Types.CustomGeneric,
  CustomFile: Types.CustomFile,
} as const;

/** Posts about members who join or leave. */
const USER_ACTIVITY_POST_TYPES = [
  PostTypes.ADD_TO_CHANNEL,
  PostTypes.JOIN_CHANNEL,
  PostTypes.LEAVE_CHANNEL,
  PostTypes.REMOVE_FROM_CHANNEL,
  PostTypes.ADD_TO_TEAM,
  PostTypes.JOIN_TEAM,
  PostTypes.LEAVE_TEAM,
  PostTypes.REMOVE_FROM_TEAM,
] as const;

/** The types, states and page sizes of posts. The types that the app can display are in `posts.ts`. */
export const Posts = {
  POST_TYPES: PostTypes,
  USER_ACTIVITY_POST_TYPES,
  IGNORE_POST_TYPES: [
    PostTypes.ADD_REMOVE,
    PostTypes.CHANNEL_DELETED,
    PostTypes.JOIN_LEAVE,
    ...USER_ACTIVITY_POST_TYPES,
  ],
  MESSAGE_TYPES: { POST: "post", COMMENT: "comment" },
  SYSTEM_MESSAGE_PREFIX: TypePrefix.SYSTEM,
  SYSTEM_AUTO_RESPONDER: "system_auto_responder",
  POST_STATUS_RECALL: PostStatus.RECALL,
  POST_STATUS_NORMAL: PostStatus.NORMAL,
  POST_STATUS_INIT: PostStatus.INIT,
  POST_STATUS_SEND_FAIL: PostStatus.SEND_FAIL,
  POST_DELETED: "DELETED",
  POST_PAGE_SIZE: 50,
  POST_CHUNK_SIZE: 60,
  MAX_PREV_MSGS: 100,
  /** In ms. */
  POST_COLLAPSE_TIMEOUT: 300_000,
} as const;

const codeTypes =
  "as asm asp aspx awk bas bash bat bib c cc cfg cgi cjs clj cljs cls cmake cmd coffee conf cpp cr cs csproj css cxx " +
  "d dart diff dpr dtd ejs el elm env erb erl ex exs f f90 fs fsx glsl go gradle graphql groovy h haml hbs hh hpp hrl " +
  "hs htm html hxx ini ipynb java jl js json jsp jsx kt kts less lisp log lua m mak markdown md mjs mk ml mli mm nim " +
  "pas php pl plist pm po properties proto ps1 pug py r rb rs rst sass scala scm scss sh sql srt styl svelte swift " +
  "tcl tex text textile toml ts tsx txt v vb vbs vhd vim vue wsdl xhtml xml xsd xsl xslt yml yaml";

/** File extensions by kind, and the states of a file. */
export const Files = {
  IMAGE_TYPES: ["jpg", "gif", "bmp", "png", "jpeg", "tiff", "tif"],
  FileStatus: { NORMAL: "Normal", HISTORY: "History", Init: "Init", ToSend: "ToSend", SendFail: "SendFail" },
  AUDIO_TYPES: ["mp3", "wav", "wma", "m4a", "flac", "aac", "ogg"],
  CODE_TYPES: codeTypes.split(" "),
  PATCH_TYPES: ["patch"],
  PDF_TYPES: ["pdf"],
  PRESENTATION_TYPES: ["ppt", "pptx"],
  SPREADSHEET_TYPES: ["xlsx", "csv"],
  VIDEO_TYPES: ["mp4", "avi", "webm", "mkv", "wmv", "mpg", "mov", "flv"],
  WORD_TYPES: ["doc", "docx"],
} as const;

export const Alerts = {
  ALERT_NOTIFICATION: "notification",
  ALERT_DEVELOPER: "developer",
  ALERT_ERROR: "error",
} as const;

export const Stats = {
  TOTAL_USERS: "TOTAL_USERS",
  TOTAL_INACTIVE_USERS: "TOTAL_INACTIVE_USERS",
  TOTAL_PUBLIC_CHANNELS: "TOTAL_PUBLIC_CHANNELS",
  TOTAL_PRIVATE_GROUPS: "TOTAL_PRIVATE_GROUPS",
  TOTAL_POSTS: "TOTAL_POSTS",
  TOTAL_TEAMS: "TOTAL_TEAMS",
  TOTAL_FILE_POSTS: "TOTAL_FILE_POSTS",
  TOTAL_HASHTAG_POSTS: "TOTAL_HASHTAG_POSTS",
  TOTAL_IHOOKS: "TOTAL_IHOOKS",
  TOTAL_OHOOKS: "TOTAL_OHOOKS",
  TOTAL_COMMANDS: "TOTAL_COMMANDS",
  TOTAL_SESSIONS: "TOTAL_SESSIONS",
  POST_PER_DAY: "POST_PER_DAY",
  BOT_POST_PER_DAY: "BOT_POST_PER_DAY",
  USERS_WITH_POSTS_PER_DAY: "USERS_WITH_POSTS_PER_DAY",
  RECENTLY_ACTIVE_USERS: "RECENTLY_ACTIVE_USERS",
  NEWLY_CREATED_USERS: "NEWLY_CREATED_USERS",
  TOTAL_WEBSOCKET_CONNECTIONS: "TOTAL_WEBSOCKET_CONNECTIONS",
  TOTAL_MASTER_DB_CONNECTIONS: "TOTAL_MASTER_DB_CONNECTIONS",
  TOTAL_READ_DB_CONNECTIONS: "TOTAL_READ_DB_CONNECTIONS",
  DAILY_ACTIVE_USERS: "DAILY_ACTIVE_USERS",
  MONTHLY_ACTIVE_USERS: "MONTHLY_ACTIVE_USERS",
} as const;

export const Emoji = {
  SORT_BY_NAME: "name",
} as const;

export const Users = {
  IGNORE_CHANNEL_MENTIONS_ON: "on",
  IGNORE_CHANNEL_MENTIONS_OFF: "off",
  IGNORE_CHANNEL_MENTIONS_DEFAULT: "default",
  INVITE_REPLAY_STATUS_REJECTED: "rejected",
  INVITE_REPLAY_STATUS_ACCEPTED: "accepted",
} as const;

/** Roles of a member in an enterprise. */
export const RoleName = {
  Admin: "Admin",
  Member: "Member",
  SeniorAdmin: "SeniorAdmin",
  PerformanceAdmin: "PerformanceAdmin",
} as const;

/** Permissions that the service can grant a member in the task application. */
export const Features = {
  "task-template-page-use": "task-template-page-use",
  "task-template-page-admin": "task-template-page-admin",
  "task-template-data-add": "task-template-data-add",
  "task-template-data-modify": "task-template-data-modify",
  "task-template-data-delete": "task-template-data-delete",
  "task-overview-team-data-tasks": "task-overview-team-data-tasks",
} as const;

/** Roles of a member in a department. */
export const Departments = {
  DEPARTMENT_MEMBER_ROLE_MEMBER: "Member",
  DEPARTMENT_MEMBER_ROLE_MANAGER: "Manager",
  DEPARTMENT_MEMBER_ROLE_HRG: "Hrg",
} as const;

export const Notices = {
  NoticeSending: {
    Status: {
      Unsent: "Unsent",
      Sent: "Sent",
      Delayed: "Delayed",
      Confirmed: "Confirmed",
      Ignored: "Ignored",
      Pretreated: "Pretreated",
      Deleted: "Deleted",
    },
    Unconfirmed: { Unsent: "unconfirmed", Sent: "unconfirmed", Delayed: "unconfirmed" },
    Finished: { Confirmed: "finished", Ignored: "finished", Pretreated: "finished" },
  },
  STATUS_RUNNING: "Running",
  STATUS_FINISHED: "Finished",
  STATUS_DELETED: "Deleted",
  Unsent: "Unsent",
  Sent: "Sent",
  Confirmed: "Confirmed",
  Delayed: "Delayed",
  Ignored: "Ignored",
  Pretreated: "Pretreated",
  Deleted: "Deleted",
} as const;

export const Channels = {
  ChannelTypes: { DEFAULT: "Default", PRIVATE: "Private" },
  ChannelsPage: {
    SIZE: 20,
    PENDING_PAGE_SIZE: 100,
    SUMMARY_PAGE_SIZE: 100,
    PENDING_PAGE_SIZE_MAX: 1000,
    STATISTICS_PAGE_SIZE_MAX: 30,
  },
} as const;

export const Guides = {
  GuideItemStatus: { Ack: "Ack", Ignore: "Ignore" },
  GuideItemCategory: {
    Web: "Web",
    Mobile: "Mobile",
    WebNew: "Web-New",
    WebTips: "Web-Tips",
    WebVideo: "Web-Video",
    MobileNew: "Mobile-New",
    MobileTips: "Mobile-Tips",
  },
  GuideItemCode: { All: "All" },
} as const;

/** The task lists that every enterprise has: all projects, all tasks. */
export const DefaultEntranceDataMetaType = {
  "Projects-all": "Projects-all",
  "Tasks-all": "Tasks-all",
} as const;

export const Objectives = {
  EVENT: { LOAD_OBJECTIVE_YEAR: "load_objective_year" },
  ObjectivePlanTypeMonth: "Month",
  ObjectivePlanTypeWeek: "Week",
  ObjectivePlanStatusNormal: "Normal",
  ObjectivePlanStatusDisabled: "Disabled",
} as const;

/** States of a checklist step. */
export const Status = {
  OPEN: "Open",
  FINISHED: "Finished",
  DELETED: "Deleted",
} as const;

/** Sections at which an objective's detail page can be opened. */
export const ObjectiveDetailFocus = {
  DETAIL: "detail",
  SUMMARY: "summary",
  PLAN: "plan",
  DETAIL_TIME: "detail_time",
  DETAIL_INIT: "detail_initAmount",
  DETAIL_PLAN: "detail_planAmount",
  DETAIL_FINISHED: "detail_finishedAmount",
} as const;
