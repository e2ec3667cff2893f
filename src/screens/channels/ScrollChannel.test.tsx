import { fireEvent, screen } from "@testing-library/react-native";
import { Keyboard } from "react-native";

import type { Channel } from "@/records/messaging";
import { receivedChannelList } from "@/store/channels/actions";
import { makeStore, renderWithStore } from "@/testing/store";

import ScrollChannel from "./ScrollChannel";

jest.mock("./ChannelBody", () => ({ ChannelBody: () => null }));
jest.mock("./ChannelHeaderBar", () => ({ ChannelHeaderBar: () => null }));
jest.mock("@/navigation/Frame", () => ({ ScreenPart: () => null }));

test("the keyboard closes when another page comes into view, but not when the pages appear", () => {
  const dismiss = jest.spyOn(Keyboard, "dismiss");
  const store = makeStore();
  store.dispatch(receivedChannelList([{ id: "c", type: "Task", name: "报表" } as Channel]));
  renderWithStore(<ScrollChannel componentId="top" channelId="c" />, store);
  expect(dismiss).not.toHaveBeenCalled();
  fireEvent(screen.UNSAFE_getByProps({ activeKey: "ScrollChannel" }), "swipe", "TaskDetail");
  expect(dismiss).toHaveBeenCalled();
});
