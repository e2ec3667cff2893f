import type { Id, Ms } from "@/records/common";
import type { DataMeta } from "@/records/definitions";
import type { SlashCommand } from "@/records/messaging";
import type { Feedback, Industry, StaffView } from "@/records/organisation";
import type { CollaborationEntrance, SavedFilter } from "@/records/tasks";

import { path } from "../path";
import type { StatusReply } from "../requests";
import { del, get, getList, post, put, rest } from "../requests";

/** One missed event; `data` is the same as that of the live event. */
export interface UserDataItem {
  type: string;
  update_at: Ms;
  data: Record<string, unknown>;
  enterprise_id: Id;
  channel_id: Id;
  user_id: Id;
}

type UpdateOrder = "SORT_BY_UPDATE_ASC" | "SORT_BY_UPDATE_DESC";

export interface IndustryNode {
  data: Industry;
  children?: IndustryNode[];
}

export interface CommandResponse {
  type: "OK" | "Post" | "Error" | "WSPost";
  command_key?: string;
  data?: StaffView[];
}

/** A tip or a video of the service. */
export interface GuideItem {
  id: number;
  category: string;
  code: string;
  title: string;
}

export const systemRoutes = {
  ping: () => get<StatusReply>(path`/system/ping?time=${Date.now()}`),
  loadSystemTimestamp: () => get<Ms>("/system/timestamp"),
  getClientConfig: () => get<Record<string, string>>("/config/client"),

  getUserDataQueues: (enterpriseId: Id, since: Ms, pageSize: number, order: UpdateOrder) =>
    getList<UserDataItem>(path`/enterprises/${enterpriseId}/queue/${since}/${pageSize}/${order}`),
  getUserDataOverrides: (enterpriseId: Id, since: Ms, pageSize: number, order: UpdateOrder) =>
    getList<UserDataItem>(path`/enterprises/${enterpriseId}/override/${since}/${pageSize}/${order}`),

  /** "0" gives the top level. */
  getIndustries: (code: string) => getList<Industry>(path`/resources/industries/${code}/children`),
  getIndustriesTree: (code: string) =>
    getList<IndustryNode>(path`/resources/industries/${code}/children/tree`),
  /** Each result is a pair: the industry that the match belongs to, then the match itself. */
  searchIndustries: (term: string, level = 3) =>
    getList<[Industry, Industry]>(path`/resources/industries/${level}?term=${term}`),

  getCommands: (channelId: Id) => getList<SlashCommand>(path`/commands?channel_id=${channelId}`),
  executeCommand: (command: { command: string; props: { mentionIds: Id[] }; channel_id: Id }) =>
    post<CommandResponse>("/commands/execute", command),

  getCustomEmojiImageUrl: (emojiId: Id) => rest.getBaseRoute() + path`/emoji/${emojiId}/image`,
  getSystemEmojiImageUrl: (name: string) => rest.getUrl() + path`/static/emoji/${name}.png`,
  getCommonSystemEmojiImageUrl: (fileName: string) => rest.getUrl() + path`/static/emoji/${fileName}`,

  loadStaffDataMeta: (enterpriseId: Id) =>
    get<DataMeta>(path`/enterprises/${enterpriseId}/data_metas/organization/staffs/staff`),
  loadCollaborationDataMetas: (enterpriseId: Id, flag = false) =>
    getList<DataMeta>(path`/enterprises/${enterpriseId}/data_metas/collaboration/${flag}`),
  loadUserRoles: (enterpriseId: Id) =>
    getList<{ name: string }>(path`/enterprises/${enterpriseId}/user/roles`),
  loadUserAuthorisedTokens: (enterpriseId: Id, application: string) =>
    getList<string>(path`/enterprises/${enterpriseId}/authorizations/${application}`),

  createFeedback: (
    enterpriseId: Id,
    feedback: Pick<Feedback, "type" | "title" | "description"> & Partial<Pick<Feedback, "attachment_ids">>,
  ) => post<Feedback>(path`/enterprises/${enterpriseId}/feedback`, feedback),
  getFeedback: (feedbackId: number) => get<Feedback>(path`/feedbacks/${feedbackId}`),

  loadGuideItems: (category: string) => getList<GuideItem>(path`/guide_items/${category}`),
  handleGuideItem: (category: string, code: string, status: "Ack" | "Ignore") =>
    post<StatusReply>(path`/guide_items/${category}/${code}/ack`, { status }),
  triggerGuideItemPush: (enterpriseId: Id, category: string) =>
    post<StatusReply>(path`/enterprises/${enterpriseId}/guide_items/${category}/push`),

  loadAllCollaborationEntrances: (enterpriseId: Id) =>
    getList<CollaborationEntrance>(path`/enterprises/${enterpriseId}/entrances/collaboration`),
  addEntrance: (enterpriseId: Id, entrance: Partial<CollaborationEntrance>) =>
    post<CollaborationEntrance>(path`/enterprises/${enterpriseId}/entrances/collaboration`, entrance),
  modifyEntrance: (enterpriseId: Id, entrance: Partial<CollaborationEntrance>) =>
    put<CollaborationEntrance>(path`/enterprises/${enterpriseId}/entrances/collaboration`, entrance),
  enableQuickEntrance: (enterpriseId: Id, entrance: Partial<CollaborationEntrance>) =>
    put<StatusReply>(path`/enterprises/${enterpriseId}/entrances/collaboration/enable/quick`, entrance),
  enableDataMetaEntrance: (enterpriseId: Id, entrance: Partial<CollaborationEntrance>) =>
    put<StatusReply>(path`/enterprises/${enterpriseId}/entrances/collaboration/enable/data_meta`, entrance),
  orderQuickEntrance: (enterpriseId: Id, order: unknown) =>
    put<StatusReply>(path`/enterprises/${enterpriseId}/entrances/collaboration/order`, order),
  deleteEntrance: (enterpriseId: Id, entranceId: Id) =>
    del<StatusReply>(path`/enterprises/${enterpriseId}/entrances/collaboration/${entranceId}`),

  loadAllFilters: (enterpriseId: Id) => getList<SavedFilter>(path`/enterprises/${enterpriseId}/filters`),
  addFilter: (enterpriseId: Id, filter: Partial<SavedFilter>) =>
    post<SavedFilter>(path`/enterprises/${enterpriseId}/filters`, filter),
  modifyFilter: (enterpriseId: Id, filterId: Id, filter: Partial<SavedFilter>) =>
    put<SavedFilter>(path`/enterprises/${enterpriseId}/filters/${filterId}`, filter),
  deleteFilter: (enterpriseId: Id, filterId: Id) =>
    del<StatusReply>(path`/enterprises/${enterpriseId}/filters/${filterId}`),

  // These two routes are not part of the versioned API.
  loadPerformanceTodoCount: () =>
    rest.doFetch<{ total_todo_count: number }>(`${rest.getUrl()}/perf/api/assessment/workbench/summary`),
  trackPromotionKoBiPush: async (batchNo: string, userId: Id): Promise<void> => {
    const query = path`/datatrack/promotion/kobipush?batchNo=${batchNo}&userId=${userId}`;
    await rest.doFetch(rest.getUrl() + query);
  },
};
