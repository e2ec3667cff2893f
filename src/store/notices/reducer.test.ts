import { EnterpriseTypes, GeneralTypes } from "@/constants/actionTypes";
import type { Notice, NoticeSendingItem } from "@/records/notices";

import type { Action } from "../action";
import { deleteChannels, leaveChannel } from "../channels/actions";
import type { RootState } from "../types";
import {
  addNoticeIdMapingSendingId,
  addNoticeIdsInEnterprise,
  addSendingIdMappingUnconfirmedCount,
  addSendings,
  addUnconfirmedSendingIds,
  deUnconfirmedCount,
  receivedNoticeIdsInChannel,
  receivedNoticeIdsInEnterprise,
  receivedNotices,
  receivedSendingidsFinishedInChannel,
  receivedSendingIdsInEnterprise,
  sortNoticeIdsInChannel,
} from "./actions";
import { reducer } from "./reducer";
import {
  getFinishedSendingsInChannel,
  getFinishedSendingsInEnterprise,
  getFirstSending,
  getRunningSendingsInChannel,
  getRunningSendingsInEnterprise,
} from "./selectors";

const reduce = (...list: Action[]) => list.reduce(reducer, undefined as never);

const notice = (id: number, fields: Partial<Notice> = {}) =>
  ({ id, channel_id: "c", user_ids: ["u"], first_at: 0, next_at: 0, ...fields }) as Notice;
const sending = (id: number, notice_id: number, fields: Partial<NoticeSendingItem> = {}) =>
  ({ id, notice_id, notice_at: 0, status: "Sent", ...fields }) as NoticeSendingItem;

const root = (...list: Action[]) => ({ entities: { notices: reduce(...list) } }) as RootState;

it("sorts notices by their open sending, else by their next time, and drops unknown ones", () => {
  const state = reduce(
    receivedNotices([
      notice(1, { next_at: 10 }),
      notice(2, { next_at: 20 }),
      notice(3, { first_at: 30 }),
      notice(4, { next_at: 15 }),
    ]),
    addSendings([
      sending(11, 1, { notice_at: 40, status: "Delayed" }),
      sending(12, 2, { notice_at: 99, status: "Confirmed" }),
    ]),
    addNoticeIdMapingSendingId({ 1: 11, 2: 12 }),
    receivedNoticeIdsInChannel("c", [4, 2, 5, 3, 1]),
    sortNoticeIdsInChannel("c"),
  );
  expect(state.noticeIdsInChannel).toEqual({ c: [1, 3, 2, 4] });
});

it("adds notices to the enterprise's list only once it is loaded", () => {
  const state = reduce(addNoticeIdsInEnterprise([1]));
  expect(state.noticeIdsInEnterprise).toBeNull();
  const loaded = reducer(state, receivedNoticeIdsInEnterprise([]));
  expect(reducer(loaded, addNoticeIdsInEnterprise([1])).noticeIdsInEnterprise).toEqual([1]);
});

it("counts unconfirmed receivers down to zero and no further", () => {
  const state = reduce(addSendingIdMappingUnconfirmedCount({ 1: 1 }), deUnconfirmedCount(1));
  expect(state.sendingIdMappingUnconfirmedCount).toEqual({ 1: 0 });
  expect(reducer(state, deUnconfirmedCount(1))).toBe(state);
});

const loaded = [
  receivedNotices([notice(1), notice(2), notice(3, { channel_id: "d" })]),
  addSendings([sending(11, 1, { notice_at: 1 }), sending(12, 2), sending(13, 3, { notice_at: 3 })]),
  addNoticeIdMapingSendingId({ 1: 11, 3: 13 }),
  receivedNoticeIdsInChannel("c", [1, 2]),
  receivedSendingidsFinishedInChannel("c", [12]),
  receivedNoticeIdsInEnterprise([1, 2, 3]),
  addUnconfirmedSendingIds([11, 13]),
];

it("removes all notices and sendings of a deleted channel", () => {
  expect(reduce(...loaded, deleteChannels(["c"]))).toEqual(
    reduce(
      receivedNotices([notice(3, { channel_id: "d" })]),
      addSendings([sending(13, 3, { notice_at: 3 })]),
      addNoticeIdMapingSendingId({ 3: 13 }),
      receivedNoticeIdsInEnterprise([3]),
      addUnconfirmedSendingIds([13]),
    ),
  );
});

it("keeps an unconfirmed notice when its channel is left", () => {
  const left = reduce(...loaded, leaveChannel("c"));
  expect(Object.keys(left.notices)).toEqual(["1", "3"]);
  expect(left).toMatchObject({
    noticeIdsInChannel: {},
    sendingIdsFinishedInChannel: {},
    noticeIdsInEnterprise: [3],
    unconfirmedSendingIds: [13, 11],
  });
  const closed = reduce(...loaded, { type: GeneralTypes.CLEAR_VISITOR_DATA, data: { id: "c" } });
  expect(closed).toMatchObject({ noticeIdsInChannel: {}, sendingIdsFinishedInChannel: { c: [12] } });
});

it("keeps unconfirmed notices when another enterprise is entered", () => {
  const state = reduce(...loaded, { type: EnterpriseTypes.CHECKOUT_ENTERPRISE, data: "e" });
  expect(state).toMatchObject({ noticeIdsInChannel: {}, noticeIdsInEnterprise: null });
  expect(getFirstSending({ entities: { notices: state } } as RootState)?.id).toBe(13);
});

it("skips notices and sendings that are gone", () => {
  const state = root(
    ...loaded,
    receivedNoticeIdsInChannel("c", [99]),
    receivedNotices([notice(4, { user_ids: undefined })]),
    addSendings([sending(14, 4), sending(15, 98, { notice_at: 9 })]),
    receivedSendingidsFinishedInChannel("c", [14, 15, 97]),
    receivedSendingIdsInEnterprise([13, 14, 97]),
    addUnconfirmedSendingIds([15]),
  );
  expect(getRunningSendingsInChannel(state, "c")?.map((row) => [row.notice.id, row.sending?.id])).toEqual([
    [1, 11],
    [2, undefined],
  ]);
  expect(getFinishedSendingsInChannel(state, "c")?.map((row) => row.sending?.id)).toEqual([12]);
  expect(getRunningSendingsInEnterprise(state)?.map((row) => row.sending?.id)).toEqual([11, undefined, 13]);
  expect(getFinishedSendingsInEnterprise(state)?.map((row) => row.notice.id)).toEqual([3]);
  expect(getFirstSending(state)?.id).toBe(13);
  expect(getRunningSendingsInChannel(state, "unloaded")).toBeUndefined();
});
