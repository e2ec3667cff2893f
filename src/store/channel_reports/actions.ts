import { ChannelReportTypes } from "@/constants/actionTypes";
import type { Id } from "@/records/common";
import type { ChannelReport } from "@/records/tasks";

export const receiveChannelReportList = (reports: ChannelReport[]) => ({
  type: ChannelReportTypes.RECEIVE_CHANNEL_REPORT_LIST,
  data: reports,
});

export const receiveChannelReportModify = (report: ChannelReport) => ({
  type: ChannelReportTypes.RECEIVE_CHANNEL_REPORT_MODIFY,
  data: report,
});

export const receiveChannelReportRemove = (reportId: number, channelId: Id) => ({
  type: ChannelReportTypes.RECEIVE_CHANNEL_REPORT_REMOVE,
  data: reportId,
  channelId,
});

export const receiveOrderedChannelReportIds = (channelId: Id, reportIds: number[]) => ({
  type: ChannelReportTypes.RECEIVE_ORDERED_CHANNEL_REPORT_IDS,
  channelId,
  reportIds,
});

export const addedOrderedChannelReportIds = (channelId: Id, reportIds: number[]) => ({
  type: ChannelReportTypes.ADDED_ORDERED_CHANNEL_REPORT_IDS,
  channelId,
  reportIds,
});

export const receivedChannelReportIdsInOverview = (reportIds: number[]) => ({
  type: ChannelReportTypes.RECEIVED_CHANNEL_REPORT_IDS_IN_OVERVIEW,
  reportIds,
});

export const addedChannelReportIdsInOverview = (reportIds: number[]) => ({
  type: ChannelReportTypes.ADDED_CHANNEL_REPORT_IDS_IN_OVERVIEW,
  reportIds,
});

export const removedChannelReportIdsInOverview = (reportIds: number[]) => ({
  type: ChannelReportTypes.REMOVED_CHANNEL_REPORT_IDS_IN_OVERVIEW,
  reportIds,
});

export const resetChannelReportIdsInOverview = () => ({
  type: ChannelReportTypes.RESET_CHANNEL_REPORT_IDS_IN_OVERVIEW,
});

export const receivedUnreadChannelReportIdsInOverview = (reportIds: number[]) => ({
  type: ChannelReportTypes.RECEIVED_UNREAD_CHANNEL_REPORT_IDS_IN_OVERVIEW,
  reportIds,
});

export const addedUnreadChannelReportIdsInOverview = (reportIds: number[]) => ({
  type: ChannelReportTypes.ADDED_UNREAD_CHANNEL_REPORT_IDS_IN_OVERVIEW,
  reportIds,
});

export const removedUnreadChannelReportIdsInOverview = (reportIds: number[]) => ({
  type: ChannelReportTypes.REMOVED_UNREAD_CHANNEL_REPORT_IDS_IN_OVERVIEW,
  reportIds,
});

export const resetUnreadChannelReportIdsInOverview = () => ({
  type: ChannelReportTypes.RESET_UNREAD_CHANNEL_REPORT_IDS_IN_OVERVIEW,
});

export const readChannelReport = (ids: number[]) => ({ type: ChannelReportTypes.READ_CHANNEL_REPORT, ids });

export const receivedUnreadCountInOverview = (count: number) => ({
  type: ChannelReportTypes.RECEIVE_UNREAD_COUNT,
  data: count,
});

type Creators = typeof import("./actions");

export type ChannelReportsAction = ReturnType<Creators[keyof Creators]>;
