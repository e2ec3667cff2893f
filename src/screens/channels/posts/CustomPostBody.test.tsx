import { fireEvent, render, screen } from "@testing-library/react-native";
import { Provider } from "react-redux";
import { legacy_createStore as createStore } from "redux";

import { cancelFlaggedPost } from "@/actions/messaging/postChanges";
import { deletePendingPosts, retryGroupPosts, sendGroupPosts } from "@/actions/messaging/sendQueue";
import { DefaultUserId } from "@/constants/general";
import { reportScreenError } from "@/navigation/nav";
import type { StoredPost } from "@/store/posts/types";
import { createInitialState } from "@/store/rootReducer";

import { CustomPostBody } from "./CustomPostBody";

jest.mock("@/actions/messaging/postChanges");
jest.mock("@/actions/messaging/sendQueue");
jest.mock("@/navigation/nav");
beforeEach(() => jest.clearAllMocks());

const store = { ...createStore(() => createInitialState()), dispatch: jest.fn() };
const body = (post: object, postOwner = true, isQuoted = false) => (
  <Provider store={store}>
    <CustomPostBody
      channelId="c"
      post={
        {
          id: -1,
          type: "custom_generic",
          message: "你好",
          props: {},
          status: "Normal",
          ...post,
        } as StoredPost
      }
      postOwner={postOwner}
      isQuoted={isQuoted}
    />
  </Provider>
);

test("a failed post can be sent again, but a file that failed three times can only be deleted", () => {
  const file = { id: 1, name: "a.txt" };
  render(body({ status: "SendFail", file, retry: 2 }));
  fireEvent.press(screen.getByLabelText("重新发送"));
  expect(retryGroupPosts).toHaveBeenCalledTimes(1);
  expect(sendGroupPosts).toHaveBeenCalledTimes(1);

  screen.rerender(body({ status: "SendFail", file, retry: 3 }));
  fireEvent.press(screen.getByLabelText("删除"));
  expect(deletePendingPosts).toHaveBeenCalledWith(-1);
  expect(sendGroupPosts).toHaveBeenCalledTimes(1);

  screen.rerender(body({ status: "SendFail" }, false));
  expect(screen.queryByRole("button")).toBeNull();
});

test("two quick taps on the important mark send one request to remove it", () => {
  render(body({ id: 7, flagged: true }, false));
  fireEvent.press(screen.getByLabelText("取消重要"));
  fireEvent.press(screen.getByLabelText("取消重要"));
  expect(jest.mocked(cancelFlaggedPost).mock.calls).toEqual([["c", 7]]);
});

test("a sticker is shown only if the message contains nothing else", () => {
  const cases = { ":qel_kobi_1: ": true, " :qel_kobi_1:": false, ":qel_kobi_99:": false };
  for (const [message, isSticker] of Object.entries(cases)) {
    render(body({ message }));
    expect(!!screen.queryByLabelText("贴图")).toBe(isSticker);
    screen.unmount();
  }
});

test("a deleted file still shows its name", () => {
  const file = { id: 1, name: "报价.pdf", status: "Deleted" };
  render(body({ type: "custom_file", message: "报价.pdf", file }));
  screen.getByText("报价.pdf");
});

test("a guide card is shown only if the assistant sent it, and never in a bundle", () => {
  const guide = { type: "custom_promotion", props: { sub_type: "guide", description: "请点这里" } };
  const cases = [
    [DefaultUserId, false, "请点这里"],
    ["somebody", false, /当前手机版本过低/],
    [DefaultUserId, true, /当前手机版本过低/],
  ] as const;
  for (const [user_id, isQuoted, text] of cases) {
    render(body({ ...guide, user_id }, false, isQuoted));
    screen.getByText(text);
    screen.unmount();
  }
});

test("a malformed text breaks neither the list nor the next post in the same row", () => {
  jest.spyOn(console, "error").mockImplementation(() => {});
  render(body({ message: { text: "你好" } }));
  screen.getByText(/当前手机版本过低/);
  expect(reportScreenError).toHaveBeenCalledTimes(1);
  screen.rerender(body({ message: "再见" }));
  screen.getByText("再见");
});

test("only what opens something is focusable, or Android's screen reader could not press a link that is a whole text", () => {
  const hasFocusable = (post: object) => {
    render(body(post));
    return screen.UNSAFE_queryAllByProps({ focusable: true }).length > 0;
  };
  expect(hasFocusable({ message: "https://a.cn" })).toBe(false);
  expect(hasFocusable({ type: "custom_file", file: { id: 1, name: "a.txt" } })).toBe(true);
});
