import { fireEvent, screen } from "@testing-library/react-native";

import { ChannelClient } from "@/client/routes/messaging";
import type { Channel } from "@/records/messaging";
import { renderWithStore } from "@/testing/store";

import { ExtensionChannels } from "./ExtensionChannels";

test("the retry button loads the channels after a failure", async () => {
  const load = jest.spyOn(ChannelClient, "loadPostChannelList").mockRejectedValue(new Error("offline"));
  renderWithStore(<ExtensionChannels currentChannelId="" onSelectChannel={() => {}} onBack={() => {}} />);
  const retry = await screen.findByText("重试");
  load.mockResolvedValue([{ id: "c", name: "年会" } as Channel]);
  fireEvent.press(retry);
  expect(await screen.findByText("年会")).toBeTruthy();
});

test("the channel search accepts a name with a blank", async () => {
  const channels = ["年会 2027", "年会"].map((name) => ({ id: name, name }) as Channel);
  jest.spyOn(ChannelClient, "loadPostChannelList").mockResolvedValue(channels);
  renderWithStore(<ExtensionChannels currentChannelId="" onSelectChannel={() => {}} onBack={() => {}} />);
  fireEvent.press(await screen.findByText("搜索"));
  fireEvent.changeText(screen.getByLabelText("搜索"), "年会 ");
  fireEvent.changeText(screen.getByDisplayValue("年会 "), "年会 2");
  expect(screen.queryAllByText(/年会/)).toHaveLength(1);
});
