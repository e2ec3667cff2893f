import type { ChannelReport } from "@/records/tasks";

import type { Action } from "../action";
import {
  addedChannelReportIdsInOverview,
  addedOrderedChannelReportIds,
  readChannelReport,
  receiveChannelReportList,
  receiveChannelReportRemove,
  receiveOrderedChannelReportIds,
  receivedChannelReportIdsInOverview,
  receivedUnreadChannelReportIdsInOverview,
  receivedUnreadCountInOverview,
} from "./actions";
import { reducer } from "./reducer";
import { leaveChannel } from "../channels/actions";

const reduce = (...list: Action[]) => list.reduce(reducer, undefined as never);

const report = (id: number, channel_id = "c") => ({ id, channel_id, read: false }) as ChannelReport;

it("lists a channel's reports newest first, once they are loaded", () => {
  const state = reduce(
    addedOrderedChannelReportIds("unloaded", [1]),
    receiveOrderedChannelReportIds("c", [3, 7]),
    receiveOrderedChannelReportIds("c", [5, 9]),
    addedOrderedChannelReportIds("c", [8]),
  );
  expect(state.orderedChannelReportIds).toEqual({ c: [9, 8, 7, 5, 3] });
  expect(reducer(state, receiveChannelReportRemove(4, "c"))).toBe(state);
});

it("adds reports to the overview only once it is loaded", () => {
  const state = reduce(addedChannelReportIdsInOverview([1]));
  expect(state.channelReportIdsInOverview).toBeNull();
  const loaded = reducer(state, receivedChannelReportIdsInOverview([]));
  expect(loaded.channelReportIdsInOverview).toEqual([]);
  expect(reducer(loaded, addedChannelReportIdsInOverview([2, 1])).channelReportIdsInOverview).toEqual([2, 1]);
});

it("removes the reports of a left channel but keeps the unread count", () => {
  const state = reduce(
    receiveChannelReportList([report(1), report(2, "d")]),
    receiveOrderedChannelReportIds("c", [1]),
    receivedChannelReportIdsInOverview([1, 2]),
    receivedUnreadChannelReportIdsInOverview([1]),
    receivedUnreadCountInOverview(1),
    readChannelReport([2, 3]),
    leaveChannel("c"),
  );
  expect(state).toMatchObject({
    channelReports: { 2: { ...report(2, "d"), read: true } },
    orderedChannelReportIds: {},
    channelReportIdsInOverview: [2],
    unreadChannelReportIdsInOverview: [],
    unreadCount: 1,
  });
});
