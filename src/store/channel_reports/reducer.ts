import {
  ChannelReportTypes,
  ChannelTypes,
  EnterpriseTypes,
  GeneralTypes,
  UserTypes,
} from "@/constants/actionTypes";
import type { ById, Id } from "@/records/common";
import type { ChannelReport } from "@/records/tasks";

import type { Action } from "../action";
import { arrToIdProfileRecord, getNextProfilesByCheckFunc, removeArrayFromArray } from "../dataHelpers";
import { EMPTY, fillRecord, fillRecords } from "../fillRecords";
import { addNewestFirst } from "../newestFirst";
import {
  changeEntries,
  combineArray,
  combineMaps,
  prependArray,
  reduceNextState,
  removeMapByKeys,
} from "../reducerHelpers";

export interface ChannelReportsState {
  channelReports: ById<ChannelReport>;
  /** Task id → ids of its reports, the newest first; no entry until they are loaded. */
  orderedChannelReportIds: ById<number[]>;
  /** The reports of the whole enterprise; null until they are loaded. */
  channelReportIdsInOverview: number[] | null;
  unreadChannelReportIdsInOverview: number[] | null;
  /** -1 until it is loaded. */
  unreadCount: number;
}

const initialState: ChannelReportsState = {
  channelReports: {},
  orderedChannelReportIds: {},
  channelReportIdsInOverview: null,
  unreadChannelReportIdsInOverview: null,
  unreadCount: -1,
};

export function reducer(state = initialState, action: Action): ChannelReportsState {
  const next = (changes: Partial<ChannelReportsState>) => reduceNextState({ ...state, ...changes }, state);
  const {
    channelReports: reports,
    orderedChannelReportIds: orderedIds,
    channelReportIdsInOverview: overview,
    unreadChannelReportIdsInOverview: unread,
  } = state;

  switch (action.type) {
    case ChannelReportTypes.RECEIVE_CHANNEL_REPORT_LIST:
      return next({
        channelReports: combineMaps(
          reports,
          fillRecords(
            arrToIdProfileRecord(action.data, (report) => report.id),
            EMPTY.report,
          ),
        ),
      });
    case ChannelReportTypes.RECEIVE_CHANNEL_REPORT_MODIFY:
      return next({
        channelReports: changeEntries(
          reports,
          [action.data.id],
          (report) => report && fillRecord(action.data, EMPTY.report),
        ),
      });
    case ChannelReportTypes.RECEIVE_CHANNEL_REPORT_REMOVE: {
      const { data: reportId, channelId } = action;
      return next({
        channelReports: removeMapByKeys(reports, [reportId]),
        orderedChannelReportIds: changeEntries(orderedIds, [channelId], (ids) =>
          removeArrayFromArray(ids, [reportId]),
        ),
      });
    }
    case ChannelReportTypes.READ_CHANNEL_REPORT:
      return next({
        channelReports: changeEntries(reports, action.ids, (report) =>
          report && !report.read ? { ...report, read: true } : report,
        ),
      });

    case ChannelReportTypes.RECEIVE_ORDERED_CHANNEL_REPORT_IDS: {
      const { channelId, reportIds } = action;
      if (!channelId || !reportIds) return state;
      return next({
        orderedChannelReportIds: changeEntries(orderedIds, [channelId], (ids = []) =>
          addNewestFirst(ids, reportIds),
        ),
      });
    }
    case ChannelReportTypes.ADDED_ORDERED_CHANNEL_REPORT_IDS:
      return next({
        orderedChannelReportIds: changeEntries(
          orderedIds,
          [action.channelId],
          (ids) => ids && addNewestFirst(ids, action.reportIds),
        ),
      });

    case ChannelReportTypes.RECEIVED_CHANNEL_REPORT_IDS_IN_OVERVIEW:
      return next({ channelReportIdsInOverview: receivePage(overview, action.reportIds) });
    case ChannelReportTypes.ADDED_CHANNEL_REPORT_IDS_IN_OVERVIEW:
      return next({ channelReportIdsInOverview: combineArray(overview, action.reportIds) });
    case ChannelReportTypes.REMOVED_CHANNEL_REPORT_IDS_IN_OVERVIEW:
      return next({ channelReportIdsInOverview: removeArrayFromArray(overview, action.reportIds) });
    case ChannelReportTypes.RESET_CHANNEL_REPORT_IDS_IN_OVERVIEW:
      return next({ channelReportIdsInOverview: null });
    case ChannelReportTypes.RECEIVED_UNREAD_CHANNEL_REPORT_IDS_IN_OVERVIEW:
      return next({ unreadChannelReportIdsInOverview: receivePage(unread, action.reportIds) });
    case ChannelReportTypes.ADDED_UNREAD_CHANNEL_REPORT_IDS_IN_OVERVIEW:
      return next({ unreadChannelReportIdsInOverview: combineArray(unread, action.reportIds) });
    case ChannelReportTypes.REMOVED_UNREAD_CHANNEL_REPORT_IDS_IN_OVERVIEW:
      return next({ unreadChannelReportIdsInOverview: removeArrayFromArray(unread, action.reportIds) });
    case ChannelReportTypes.RESET_UNREAD_CHANNEL_REPORT_IDS_IN_OVERVIEW:
      return next({ unreadChannelReportIdsInOverview: null });
    case ChannelReportTypes.RECEIVE_UNREAD_COUNT:
      return typeof action.data === "number" ? next({ unreadCount: action.data }) : state;

    case ChannelTypes.DELETE_CHANNELS:
      return next(removeChannels(state, action.channelIds));
    case ChannelTypes.LEAVE_CHANNEL:
      return next(removeChannels(state, [action.data.id]));
    case GeneralTypes.CLEAR_VISITOR_DATA:
      return next({ orderedChannelReportIds: removeMapByKeys(orderedIds, [action.data.id]) });

    case EnterpriseTypes.CHECKOUT_ENTERPRISE:
    case UserTypes.LOGOUT_SUCCESS:
      return initialState;
    default:
      return state;
  }
}

const receivePage = (list: number[] | null, page: number[]) => (page ? prependArray(list, page) : list);

function removeChannels(state: ChannelReportsState, channelIds: Id[]): Partial<ChannelReportsState> {
  const removed = new Set(channelIds);
  const { nextProfiles, deletedProfileIds } = getNextProfilesByCheckFunc(state.channelReports, (report) =>
    removed.has(report.channel_id),
  );
  return {
    channelReports: nextProfiles ?? state.channelReports,
    orderedChannelReportIds: removeMapByKeys(state.orderedChannelReportIds, channelIds),
    channelReportIdsInOverview: removeArrayFromArray(state.channelReportIdsInOverview, deletedProfileIds),
    unreadChannelReportIdsInOverview: removeArrayFromArray(
      state.unreadChannelReportIdsInOverview,
      deletedProfileIds,
    ),
  };
}
