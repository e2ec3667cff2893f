import { act, fireEvent, render, screen } from "@testing-library/react-native";
import { StyleSheet } from "react-native";

import { dismissOverlay } from "@/navigation/helpers";

import OperateResult from "./OperateResult";

jest.mock("@/navigation/helpers", () => ({ dismissOverlay: jest.fn() }));

beforeEach(() => jest.useFakeTimers());
afterEach(() => jest.useRealTimers());

test("the result message appears above the middle and closes after three seconds", () => {
  render(<OperateResult componentId="notice" success={false} result="请稍后重试" />);
  expect(screen.queryByText("请稍后重试")).toBeNull();
  const layout = { x: 0, y: 0, width: 400, height: 800 };
  fireEvent(screen.root, "layout", { nativeEvent: { layout } });

  const { left, top, width } = StyleSheet.flatten(screen.getByRole("alert").props.style);
  expect({ left, top, width }).toEqual({ left: 140, top: expect.closeTo(259.76), width: 120 });
  act(() => jest.advanceTimersByTime(2999));
  expect(dismissOverlay).not.toHaveBeenCalled();
  act(() => jest.advanceTimersByTime(1));
  expect(dismissOverlay).toHaveBeenCalledWith("notice");
});
