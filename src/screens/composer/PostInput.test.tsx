import { act, fireEvent, screen, waitFor } from "@testing-library/react-native";
import { Platform } from "react-native";

import { createPendingPosts } from "@/actions/messaging/pendingPosts";
import { forceLogout } from "@/actions/session/forceLogout";
import { Client1 } from "@/client/client1";
import { AppEventBus } from "@/common/appEventBus";
import { type PostInputContent } from "@/constants/channelEvents";
import { alert } from "@/navigation/alert";
import * as nav from "@/navigation/nav";
import { RuntimeState } from "@/navigation/runtimeState";
import type { Channel } from "@/records/messaging";
import type { StaffView } from "@/records/organisation";
import { receivedGroupPendingIds, receivedPosts } from "@/store/posts/actions";
import type { StoredPost } from "@/store/posts/types";
import { receivedStaffsDetails } from "@/store/staffs/actions";
import type { AppStore } from "@/store/types";
import { getChannelDraft } from "@/store/views/selectors";
import { makeStore, renderWithStore } from "@/testing/store";
import { chooseChannelMembers } from "@/ui/pickers/choose";

import { EmojiPicker } from "./EmojiPicker";
import * as commands from "./executeCommand";
import { PostInput } from "./PostInput";

jest.mock("@/navigation/alert", () => ({ alert: jest.fn() }));
jest.mock("@/actions/messaging/pendingPosts", () => ({ createPendingPosts: jest.fn(() => () => {}) }));
jest.mock("@/actions/messaging/sendQueue", () => ({ sendGroupPosts: () => async () => {} }));
jest.mock("@/ui/pickers/choose", () => ({ chooseChannelMembers: jest.fn() }));
jest.mock("./EmojiPicker", () => ({ EmojiPicker: jest.fn(() => null) }));
const pickerProps = () => jest.mocked(EmojiPicker).mock.lastCall![0];

const channel = { id: "c1", type: "Task" } as Channel;
const people = { a: { user_id: "a", name: "张三" }, b: { user_id: "b", name: "李雷", nickname: "小李" } };

let store: AppStore;
beforeEach(() => {
  jest.clearAllMocks();
  store = makeStore();
  store.dispatch(receivedStaffsDetails({ "": people as unknown as Record<string, StaffView> }));
  RuntimeState.navigationComponentIdStack = ["top"];
});

const open = (screenId = "top", shown = channel, rootId?: string) =>
  renderWithStore(<PostInput channel={shown} screenId={screenId} rootId={rootId} />, store);
const field = () => screen.getByLabelText("消息");
const type = (text: string) => fireEvent.changeText(field(), text);
const emitContent = (content: PostInputContent) => act(() => AppEventBus.emit("POST_INPUT_CONTENT", content));

/** Presses the send key and returns what is sent. */
function send() {
  fireEvent.press(screen.getByLabelText("发送"));
  return jest.mocked(createPendingPosts).mock.lastCall;
}

test("members chosen after a typed @ are mentioned, even if the message is finished later", async () => {
  const members = [people.b, people.a] as StaffView[];
  jest.mocked(chooseChannelMembers).mockReturnValue(async () => members);
  const { unmount } = open();
  type("请看");
  await act(async () => type("请＠看"));
  expect(field().props.value).toBe("请@小李(李雷) @张三 看");
  unmount();

  open();
  type("请@小李(李雷) @张 看");
  expect(send()).toEqual(["c1", { message: "请@小李(李雷) @张 看", mention_ids: ["b"] }]);
  expect(field().props.value).toBe("");
  expect(chooseChannelMembers).toHaveBeenCalledTimes(1);
});

test("a typed @ opens no member list in the company chat", () => {
  open("top", { ...channel, type: "Default" });
  type("@");
  expect(chooseChannelMembers).not.toHaveBeenCalled();
});

test("only the post input on the top screen takes text from elsewhere", () => {
  const { unmount } = open("below");
  emitContent({ kind: "reedit", message: "撤回的话", mentionIds: [] });
  expect(field().props.value).toBe("");
  unmount();

  open();
  emitContent({ kind: "reedit", message: "@小李(李雷) 撤回的话", mentionIds: ["b"] });
  emitContent({ kind: "mention", userId: "a" });
  expect(send()).toEqual(["c1", { message: "@小李(李雷) 撤回的话@张三 ", mention_ids: ["b", "a"] }]);
});

test.each([
  [undefined, "消息"],
  ["7", "回复"],
])(
  "a message input and a reply input each take only their own text (root post %s)",
  (rootId, expectedText) => {
    open("top", channel, rootId);
    act(() => {
      AppEventBus.emit("insert_to_draft", "消息");
      AppEventBus.emit("insert_to_comment", "回复");
    });
    expect(field().props.value).toBe(expectedText);
  },
);

test("a mention does not carry over to the next message", () => {
  open();
  emitContent({ kind: "mention", userId: "a" });
  expect(send()).toEqual(["c1", { message: "@张三 ", mention_ids: ["a"] }]);
  type("@张三 走了");
  fireEvent(field(), "blur");
  expect(getChannelDraft(store.getState(), "c1")).toMatchObject({
    message: "@张三 走了",
    mentionIds: new Set(),
  });
});

test("a deleted mention that is restored counts again", () => {
  open();
  emitContent({ kind: "mention", userId: "a" });
  type("");
  type("@张三 好");
  expect(send()).toEqual(["c1", { message: "@张三 好", mention_ids: ["a"] }]);
});

test("on Android, a sent message resets the keyboard but not its type, which would stay changed", async () => {
  const system = jest.replaceProperty(Platform, "OS", "android");
  open();
  type("你好");
  send();
  expect(field().props.autoCapitalize).toBe("sentences");
  expect(field().props.keyboardType).toBeUndefined();
  await waitFor(() => expect(field().props.autoCapitalize).toBe("none"));
  system.restore();
});

test("text typed while a command runs stays in the field", async () => {
  let finishCommand = (_: "done") => {};
  const running = new Promise<"done">((resolve) => (finishCommand = resolve));
  const run = jest.spyOn(commands, "executeCommand").mockReturnValue(() => running);
  open();
  type("/管理员");
  send();
  type("/管理员 还有");
  await act(async () => finishCommand("done"));
  expect(field().props.value).toBe(" 还有");
  run.mockRestore();
});

test("a half-written message is kept with the unsent ones when the session ends", () => {
  const unsent = { id: -1, channel_id: "c1", message: "没发出去" } as StoredPost;
  store.dispatch(receivedPosts([unsent], ""));
  store.dispatch(receivedGroupPendingIds({ id: "g", pending_ids: [-1] }));
  const { unmount } = open();
  type("还在写");
  act(() => forceLogout(store.dispatch, Client1.getSession()));
  unmount();
  expect(getChannelDraft(store.getState(), "c1").message).toBe("没发出去\n还在写");
});

test("a recalled text is inserted at the cursor, and an invisible message is not sent", () => {
  open();
  type("好的，谢谢");
  fireEvent(field(), "selectionChange", { nativeEvent: { selection: { start: 3, end: 3 } } });
  emitContent({ kind: "reedit", message: "收到，", mentionIds: [] });
  expect(field().props.value).toBe("好的，收到，谢谢");
  type("\u200B \u2060");
  expect(send()).toBeUndefined();
});

test("an emoji that is newer than the app can be sent by itself", () => {
  open();
  type("\u{1FAFF}");
  expect(send()).toMatchObject(["c1", { message: "\u{1FAFF}" }]);
});

test("the emoji picker's delete key removes a whole emoji", () => {
  open();
  type("好 :smile: 的");
  fireEvent(field(), "selectionChange", { nativeEvent: { selection: { start: 10, end: 10 } } });
  fireEvent.press(screen.getByLabelText("表情"));
  const deleteBack = () => act(() => pickerProps().onBackPress());
  deleteBack();
  expect(field().props.value).toBe("好的");
  deleteBack();
  deleteBack();
  expect(field().props.value).toBe("的");
});

test("on iPhones, the user can swipe back while the emoji picker is open", () => {
  const addGuard = jest.spyOn(nav, "addBackGuard");
  open();
  fireEvent.press(screen.getByLabelText("表情"));
  expect(EmojiPicker).toHaveBeenCalled();
  expect(addGuard).not.toHaveBeenCalled();
  addGuard.mockRestore();
});

test("an alert appears once each time a message becomes too long", () => {
  open();
  type(` ${"长".repeat(4000)}\n`);
  expect(alert).not.toHaveBeenCalled();
  type("长".repeat(4001));
  type("长".repeat(4002));
  expect(alert).toHaveBeenCalledTimes(1);
  expect(send()).toBeUndefined();
  expect(alert).toHaveBeenCalledTimes(2);
  type("长".repeat(4000));
  type("长".repeat(4001));
  expect(alert).toHaveBeenCalledTimes(3);
});

test("a draft sent from a second screen of the channel disappears from the first", () => {
  const first = open("below");
  type("明天见");
  fireEvent(field(), "blur");
  const second = open();
  expect(send()).toEqual(["c1", { message: "明天见", mention_ids: [] }]);
  second.unmount();

  expect(first.getByLabelText("消息").props.value).toBe("");
  first.unmount();
  expect(getChannelDraft(store.getState(), "c1").message).toBe("");
});
