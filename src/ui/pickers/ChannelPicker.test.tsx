import { fireEvent, screen } from "@testing-library/react-native";
import { KeyboardAvoidingView } from "react-native-keyboard-controller";

import { renderWithStore } from "@/testing/store";

import { ChannelPicker } from "./ChannelPicker";

test("on phones, the keyboard of a search does not cover the button that confirms the choice", () => {
  renderWithStore(
    <ChannelPicker
      title="选择"
      label="最近消息"
      recent={{ items: [], hasFailed: false, more() {}, retry() {} }}
      search={async () => ({ data: [] })}
      isExcluded={() => false}
      renderRow={() => null}
      answer={{ submit: async () => {}, cancel() {}, isTaken: () => false }}
    />,
  );
  fireEvent.press(screen.getByText("多选"));
  const [area] = screen
    .UNSAFE_getAllByType(KeyboardAvoidingView)
    .filter(({ props }) => props.behavior === "padding");
  expect(area?.findAllByProps({ children: "确定(0)" }).length).toBeGreaterThan(0);
});
