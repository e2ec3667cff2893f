import { WebsocketEvents as Events } from "@/constants/domain";
import { EMPTY, fillChanges } from "@/store/fillRecords";

import type { WebsocketMessage } from "./eventFamily";

/** The name of the field that holds the subject of an event. An event without its subject is ignored. */
const REQUIRED_FIELDS: Record<string, string | undefined> = {
  [Events.CONFIG_CHANGED]: "config",
  [Events.CHANNEL_UPDATE]: "channel",
  [Events.POSTS_FLAGGED]: "post_ids",
  [Events.INVITE_DEAL]: "invite",
  [Events.INVITE_SUCCESS]: "invitee_invite_ids",
  [Events.ENTERPRISE_UPDATED]: "enterprise",
  [Events.ENTERPRISE_FIELD_UPDATED]: "id",
  [Events.STAFFS_ADDED]: "user_ids",
  [Events.STAFFS_ROLE_UPDATED]: "user_ids",
  [Events.STAFF_UPDATED]: "staff",
  [Events.USER_PHONE_CHANGED]: "user",
  [Events.AUTHORIZATION_UPDATED]: "features",
  [Events.DEPARTMENT_UPDATED]: "department",
  [Events.DEPARTMENT_MEMBERS_MOVED]: "member_ids",
  [Events.NOTICE_CREATED]: "notice",
  [Events.NOTICE_UPDATED]: "notice",
  [Events.NOTICE_SENDING]: "notice",
  [Events.DEAL_NOTICE_SENDINGS]: "notice_sendings",
  [Events.PRETREAT_NOTICE_SENDING]: "notice_sending",
  [Events.STEP_CREATED]: "step",
  [Events.STEP_UPDATED]: "step",
  [Events.STEP_DELETED]: "step",
  [Events.REPORT_CREATE]: "report",
  [Events.REPORT_MODIFY]: "report",
  [Events.TASK_CREATED]: "task",
  [Events.TASKS_CREATED]: "tasks",
  [Events.TASK_PARENTS_ADD_CHILD]: "task",
  [Events.TASK_PARENTS_ADD_CHILDREN]: "tasks",
  [Events.TASK_JOIN]: "task",
  [Events.TASK_UPDATED]: "task",
  [Events.TASK_DELETED]: "task_ids",
  [Events.OBJECTIVE_CREATED]: "objective_view",
  [Events.OBJECTIVE_PARENTS_ADD_CHILD]: "objective_view",
  [Events.OBJECTIVE_JOIN]: "objective_view",
  [Events.ENTRANCE_ADDED]: "entrance",
  [Events.ENTRANCES_UPDATED]: "entrances",
  [Events.FILTER_ADDED]: "filter",
  [Events.FILTER_UPDATED]: "filter",
  [Events.DATA_META_UPDATED]: "data_meta",
};

/** The records in the data of events, with the values that fill in their missing fields. */
const RECORDS = {
  department: EMPTY.department,
  increased_departments: [EMPTY.department],
  decreased_departments: [EMPTY.department],
  files_normal: [{ history_ids: [] }],
  notice: EMPTY.notice,
  objective_view: EMPTY.objective,
  report: EMPTY.report,
  task: EMPTY.task,
  tasks: [EMPTY.task],
};

/**
 * Prepares an event for its handler: removes the fields that the service has set to null, and fills in missing lists of
 * the records. An event without its subject loses its name, so that it is ignored like an unknown event.
 */
export function normalizeEvent(message: WebsocketMessage): WebsocketMessage {
  const { event } = message;
  if (Array.isArray(message.data)) return message;
  // This event holds only the changed values, and null clears a value.
  const isChange = event === Events.ENTERPRISE_FIELD_UPDATED;
  const fields = Object.entries(message.data ?? {}).filter(([, value]) => isChange || value !== null);
  const data: Record<string, unknown> = Object.fromEntries(fields);
  const subject = REQUIRED_FIELDS[event];
  return subject && !data[subject]
    ? { ...message, event: "", data }
    : { ...message, data: fillChanges(data, RECORDS) };
}
