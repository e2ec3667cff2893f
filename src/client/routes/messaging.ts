import type { Id, Ms } from "@/records/common";
import type { Channel, FileInfo, Post } from "@/records/messaging";
import type { DepartmentView, Person, StaffView } from "@/records/organisation";
import type { Task, TaskStatus } from "@/records/tasks";

import { path } from "../path";
import type { StatusReply } from "../requests";
import { del, fetchRoute, get, getList, post, postForList, put, rest } from "../requests";

/** Lists of channels are paged by the number of channels already loaded. */
export const ChannelClient = {
  loadPostChannelList: (enterpriseId: Id, start: number, count: number) =>
    getList<Channel>(path`/enterprises/${enterpriseId}/real/channels/${start}/${count}`),
  loadChannel: (enterpriseId: Id, channelId: Id) =>
    get<Channel>(path`/enterprises/${enterpriseId}/real/channels/${channelId}`),
  loadChannels: (enterpriseId: Id, channelIds: Id[]) =>
    postForList<Channel>(path`/enterprises/${enterpriseId}/real/channels`, channelIds),
  loadUnreadPostChannelList: (enterpriseId: Id, start: number, count: number) =>
    getList<Channel>(path`/enterprises/${enterpriseId}/channels/unread/${start}/${count}`),
  loadMentionPostChannelList: (enterpriseId: Id, start: number, count: number) =>
    getList<Channel>(path`/enterprises/${enterpriseId}/channels/unread/mention/${start}/${count}`),
  /** "put" pins, "delete" unpins. */
  channelPinned: (channelId: Id, method: "put" | "delete") =>
    fetchRoute<StatusReply>(method, path`/channels/${channelId}/pinned`),
  /** "no_disturbing" mutes the channel, "disturbing" lets it notify again. */
  updateChannelDisturbing: (channelId: Id, value: "disturbing" | "no_disturbing") =>
    put<StatusReply>(path`/channels/${channelId}/${value}`),
  addChannelMembers: (channelId: Id, userIds: Id[]) =>
    post<StatusReply>(path`/channels/${channelId}/members`, userIds),
  deleteChannelMembers: (channelId: Id, userIds: Id[]) =>
    del<StatusReply>(path`/channels/${channelId}/members`, userIds),
  modifyChannelAdmin: (channelId: Id, userId: Id) =>
    post<StatusReply>(path`/channels/${channelId}/admin`, { admin_member_id: userId }),
  joinChannel: (channelId: Id) => post<StatusReply>(path`/channels/${channelId}/join`),
};

export const FileClient = {
  /** When `boundary` is omitted, the HTTP client uses the boundary of the form. */
  uploadFile: (form: FormData, boundary?: string) =>
    rest.doFetch<{ file: FileInfo }>(rest.getFilesRoute(), {
      method: "post",
      body: form,
      headers: boundary ? { "Content-Type": `multipart/form-data; boundary=${boundary}` } : undefined,
    }),
  getFilesInChannel: (channelId: Id, beforeId: number, count: number) =>
    getList<FileInfo>(path`/channels/${channelId}/files/${beforeId}/before/${count}`),
  getHistoryFilesInChannel: (channelId: Id, fileId: number, version: number, count: number) =>
    getList<FileInfo>(path`/channels/${channelId}/files/${fileId}/versions/${version}/before/${count}`),
  deleteFile: (fileId: number) => del<StatusReply>(path`/files/${fileId}`),
  renameFile: (fileId: number, name: string) => post<FileInfo>(path`/files/${fileId}/rename`, { name }),
  getImagesInChannel: (channelId: Id, beforeId: number, count: number) =>
    getList<FileInfo>(path`/channels/${channelId}/images/${beforeId}/before/${count}`),
  getFilesByIds: (channelId: Id, fileIds: number[]) =>
    postForList<FileInfo>(path`/channels/${channelId}/files`, fileIds),
  getImagesNearby: (channelId: Id, fileId: number, beforeCount: number, afterCount: number) =>
    get<{ before: FileInfo[]; after: FileInfo[] }>(
      path`/channels/${channelId}/images/${fileId}/before/${Math.abs(beforeCount)}/after/${Math.abs(afterCount)}`,
    ),
  getImagesAfter: (channelId: Id, fileId: number, count: number) =>
    getList<FileInfo>(path`/channels/${channelId}/images/${fileId}/after/${Math.abs(count)}`),
  getImagesBefore: (channelId: Id, fileId: number, count: number) =>
    getList<FileInfo>(path`/channels/${channelId}/images/${fileId}/before/${Math.abs(count)}`),
};

/** `start` is the number of results already shown. */
export interface SearchQuery {
  term: string;
  start: number;
  count: number;
}

export type FoundStaff = StaffView & { department?: Pick<DepartmentView, "id" | "name"> };

export interface FoundDepartment {
  id: number;
  name: string;
  members: Person[];
}

export interface PostSearchSummary {
  channel_id: Id;
  channel_name: string;
  channel_type: Channel["type"];
  channel_status?: TaskStatus;
  channel_begin_at?: Ms;
  channel_end_at?: Ms;
  instance_type?: string;
  count: number;
  /** Text and type of the newest match. */
  message?: string | null;
  type: string;
}

export const SearchClient = {
  searchStaffs: (enterpriseId: Id, query: SearchQuery & { with_department?: boolean }) =>
    postForList<FoundStaff>(path`/enterprises/${enterpriseId}/search/staffs`, query),
  searchTasks: (enterpriseId: Id, query: SearchQuery & { statuses?: TaskStatus[]; with_members?: boolean }) =>
    postForList<Task>(path`/enterprises/${enterpriseId}/search/tasks`, query),
  searchDepartments: (enterpriseId: Id, query: SearchQuery) =>
    postForList<DepartmentView>(path`/enterprises/${enterpriseId}/search/departments`, query),
  searchDepartmentsMembers: (enterpriseId: Id, query: SearchQuery) =>
    postForList<FoundDepartment>(path`/enterprises/${enterpriseId}/search/departments_members`, query),
  searchTasksMembers: (enterpriseId: Id, query: SearchQuery) =>
    postForList<Task>(path`/enterprises/${enterpriseId}/search/tasks_members`, query),
  searchPostSummaries: (enterpriseId: Id, query: SearchQuery) =>
    postForList<PostSearchSummary>(path`/enterprises/${enterpriseId}/search/post_summaries`, query),
  /** `id` is 0 for the first page, then the id of the last post shown. */
  searchPostsInChannel: (channelId: Id, query: { term: string; id: number; count: number }) =>
    postForList<Post>(path`/channels/${channelId}/search/posts`, query),
  searchTasksByTeamId: (enterpriseId: Id, teamId: Id, query: SearchQuery) =>
    postForList<Task>(path`/enterprises/${enterpriseId}/search/tasks/${teamId}`, query),
  searchChannels: (
    enterpriseId: Id,
    query: SearchQuery & { statuses?: TaskStatus[]; with_members?: boolean },
  ) => postForList<Channel>(path`/enterprises/${enterpriseId}/search/real_channels`, query),
};

export const LruItemClient = {
  /** Names of task types or ids of users, last used first. */
  loadLruItems: (enterpriseId: Id, type: "TaskType" | "ChannelMember", count: number) =>
    getList<string>(path`/enterprises/${enterpriseId}/lru/${type}/${count}`),
};
