import { act, fireEvent, screen, waitFor } from "@testing-library/react-native";

import { Client1 } from "@/client/client1";
import { ChannelClient } from "@/client/routes/messaging";
import { StaffClient } from "@/client/routes/organisation";
import { TaskQueryClient } from "@/client/routes/work";
import { getPostTimeShortly } from "@/common/dates";
import { GeneralTypes, UserTypes } from "@/constants/actionTypes";
import { showOperateResult } from "@/navigation/helpers";
import type { Channel, ChannelPostSummary, Post } from "@/records/messaging";
import type { StaffView, User } from "@/records/organisation";
import { batchActions } from "@/store/batchActions";
import { receivedChannelSummary, resortPostChannelIds, updateChannels } from "@/store/channels/actions";
import { checkoutEnterprise } from "@/store/enterprise/actions";
import { removedTaskPaths } from "@/store/tasks/actions";
import type { AppStore } from "@/store/types";
import { handlePostDraftChanged } from "@/store/views/actions";
import { makeTask } from "@/testing/records";
import { makeStore, renderWithStore } from "@/testing/store";

import glyphs from "@assets/fonts/iconfont.json";

import ChannelList from "./ChannelList";

jest.mock("@/platform/swipeable", () => ({ Swipeable: ({ children }: { children: unknown }) => children }));
jest.mock("@/common/dates", () => ({ getPostTimeShortly: jest.fn(() => "12-24") }));
jest.mock("@/client/routes/messaging", () => ({
  ...jest.requireActual("@/client/routes/messaging"),
  ChannelClient: { loadPostChannelList: jest.fn(), channelPinned: jest.fn(async () => ({})) },
}));
jest.mock("@/navigation/helpers", () => ({
  ...jest.requireActual("@/navigation/helpers"),
  showOperateResult: jest.fn(),
}));

const offline = new Error("no connection");
const lilei = { user_id: "u2", name: "李雷", nickname: "小李", delete_at: 0 } as StaffView;

const channel = (name: string, changes: Partial<Channel> = {}) =>
  ({
    id: name,
    name,
    type: "Task",
    member_ids: ["u1", "u2"],
    notify_props: { disturbing: true },
    last_post_id: 1,
    ...changes,
  }) as Channel;
const summary = (channel_id: string, changes: Partial<ChannelPostSummary> = {}): ChannelPostSummary => ({
  channel_id,
  version: 1,
  unread_count: 0,
  unread_mention_count: 0,
  last_post: { id: 1, type: "custom_generic", message: "你好", user_id: "u2", create_at: 1 } as Post,
  ...changes,
});

let store: AppStore;
/** The responses of the mocked service: the channels in the list, and their summaries. */
let channels: Channel[];
let summaries: ChannelPostSummary[];

beforeEach(() => {
  jest.clearAllMocks();
  store = makeStore();
  store.dispatch({ type: UserTypes.RECEIVED_ME, data: { id: "u1" } as User });
  store.dispatch(checkoutEnterprise("e1"));
  jest.mocked(ChannelClient.loadPostChannelList).mockImplementation(async () => channels);
  jest.spyOn(Client1, "getPostSummaryList").mockImplementation(async () => summaries);
  jest.spyOn(StaffClient, "loadStaffViews").mockResolvedValue([lilei]);
  jest.spyOn(TaskQueryClient, "loadTaskPaths").mockResolvedValue({ tasks: {}, paths: {} });
});

afterEach(() => jest.useRealTimers());

const open = () => renderWithStore(<ChannelList />, store);
const reconnect = () =>
  act(async () => void store.dispatch({ type: GeneralTypes.WEBSOCKET_SUCCESS, timestamp: Date.now() }));

test("a channel list that failed to load is loaded when the connection is back", async () => {
  // With real timers, the failed requests would be retried during the test on a busy machine.
  jest.useFakeTimers({ doNotFake: ["Date"] });
  channels = [channel("年会")];
  summaries = [summary("年会")];
  const { loadPostChannelList } = jest.mocked(ChannelClient);
  loadPostChannelList.mockRejectedValueOnce(offline).mockRejectedValueOnce(offline);
  jest.mocked(Client1.getPostSummaryList).mockRejectedValueOnce(offline);
  open();
  fireEvent.press(await screen.findByText("重试"));
  await waitFor(() => expect(showOperateResult).toHaveBeenCalledTimes(2));
  expect(showOperateResult).toHaveBeenCalledWith(false, "获取消息列表失败");

  await reconnect();
  // The channel is shown although its summary could not be loaded.
  expect(await screen.findByText("年会")).toBeTruthy();
  expect(screen.queryByText(/你好/)).toBeNull();
  store.dispatch({ type: GeneralTypes.WEBSOCKET_CLOSED, timestamp: Date.now() });
  await reconnect();
  expect(await screen.findByText(/小李：你好/)).toBeTruthy();
  expect(loadPostChannelList).toHaveBeenCalledTimes(3);
});

test("a last message that failed to load appears when the list is reopened", async () => {
  channels = [channel("年会")];
  summaries = [summary("年会")];
  jest.mocked(Client1.getPostSummaryList).mockRejectedValueOnce(offline);
  const { unmount } = open();
  await screen.findByText("年会");
  unmount();
  open();
  expect(await screen.findByText(/小李：你好/)).toBeTruthy();
});

test("a row shows its draft or last post, and its unread count unless muted", async () => {
  channels = [
    channel("年会"),
    channel("官网"),
    channel("预算", { type: "Objective" }),
    channel("日报", { notify_props: { disturbing: false } }),
    channel("展会", { member_ids: ["u2"] }),
  ];
  summaries = [
    summary("年会", { unread_count: 99, unread_mention_count: 1 }),
    summary("官网", { unread_count: 7, unread_mention_count: 1 }),
    summary("预算", { unread_count: 100 }),
    summary("日报", { unread_count: 5 }),
    summary("展会"),
  ];
  store.dispatch(handlePostDraftChanged("年会", { message: "场地", mentionIds: new Set(), membersMap: {} }));
  open();
  await screen.findByText("官网");
  const expected = [
    "年会12-24[草稿] 场地99任务",
    "官网12-24[@你] 小李：你好7任务",
    "预算12-24小李：你好99+目标",
    `日报12-24小李：你好${String.fromCodePoint(glyphs.dont_disturb)}任务`,
    "展会任务",
  ];
  const [, ...rows] = screen.getAllByRole("button");
  expect(rows).toHaveLength(expected.length);
  rows.forEach((row, i) => expect(row).toHaveTextContent(expected[i]!));
});

test("a screen reader can use the swipe actions of a row", async () => {
  channels = [channel("官网")];
  summaries = [summary("官网")];
  open();
  fireEvent(await screen.findByText("官网"), "accessibilityAction", { nativeEvent: { actionName: "置顶" } });
  expect(ChannelClient.channelPinned).toHaveBeenCalledWith("官网", "put");
});

test("a live change redraws only its own row", async () => {
  channels = ["年会", "官网", "预算"].map((name) => channel(name));
  summaries = channels.map(({ id }) => summary(id));
  open();
  await screen.findByText("官网");
  jest.mocked(getPostTimeShortly).mockClear();
  const last_post = { ...summaries[1]!.last_post!, message: "上线了" };
  act(() => {
    store.dispatch(
      batchActions([
        receivedChannelSummary(summary("官网", { version: 2, unread_count: 1, last_post })),
        updateChannels({ 官网: { last_post_id: 2 } }),
        resortPostChannelIds(),
      ]),
    );
  });
  expect(screen.getAllByRole("button")[1]).toHaveTextContent(/官网.*上线了/);
  expect(getPostTimeShortly).toHaveBeenCalledTimes(1);
});

test("a row shows the parent task, also after a failed request and after it has changed", async () => {
  jest.useFakeTimers({ doNotFake: ["Date"] });
  channels = [channel("官网")];
  summaries = [summary("官网")];
  const below = (parent: string) => ({
    tasks: { [parent]: makeTask({ id: parent, name: parent }) },
    paths: { 官网: [[parent]] },
  });
  jest
    .spyOn(TaskQueryClient, "loadTaskPaths")
    .mockRejectedValueOnce(offline)
    .mockResolvedValueOnce(below("市场"))
    .mockResolvedValueOnce(below("品牌"));
  open();
  expect(await screen.findByText("市场", {}, { timeout: 3000 })).toBeTruthy();
  act(() => void store.dispatch(removedTaskPaths(["官网"])));
  expect(await screen.findByText("品牌")).toBeTruthy();
});
