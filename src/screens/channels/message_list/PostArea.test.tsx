import { fireEvent, screen } from "@testing-library/react-native";

import { renderWithStore } from "@/testing/store";

import { PostArea } from "./PostArea";

jest.mock("./ChannelPostList", () => ({ ChannelPostList: () => null }));
jest.mock("./useChannelPosts", () => ({
  useChannelPosts: () => ({ block: { order: [] }, start: { key: 0, postId: 0 } }),
}));

test("the list stays open while the keyboard leaves it no room", () => {
  const props = { channelId: "c", componentId: "top", focusedPostId: 0, isActive: true, onRefused() {} };
  renderWithStore(<PostArea {...props} multiSelect={false} multiSelectPostIds={new Set()} />);
  const resize = (height: number) =>
    fireEvent(screen.root, "layout", { nativeEvent: { layout: { height } } });
  expect(screen.queryByLabelText("加载中")).not.toBeNull();
  resize(400);
  resize(0);
  expect(screen.queryByLabelText("加载中")).toBeNull();
});
