import { act, fireEvent, render, screen } from "@testing-library/react-native";

import { dismissSpecifiedModal } from "@/navigation/helpers";
import { Text } from "@/platform/text";

import Popover from "./Popover";

jest.mock("@/navigation/helpers");

test("what was chosen runs once, when the popover is gone", async () => {
  let leave = () => {};
  jest.mocked(dismissSpecifiedModal).mockReturnValue(new Promise((resolve) => (leave = resolve)));
  const choose = jest.fn();
  const anchor = { x: 0, y: 0, width: 30, height: 30, pageX: 340, pageY: 7 };
  render(
    <Popover
      componentId="p"
      anchor={anchor}
      render={(close) => <Text onPress={() => close(choose)}>文件</Text>}
    />,
  );
  fireEvent.press(screen.getByText("文件"));
  fireEvent.press(screen.getByText("文件"));
  expect(choose).not.toHaveBeenCalled();
  await act(async () => leave());
  expect(choose).toHaveBeenCalledTimes(1);
});
