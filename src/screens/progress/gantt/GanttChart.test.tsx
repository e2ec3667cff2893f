import { act, fireEvent, render, screen } from "@testing-library/react-native";
import { Platform, ScrollView } from "react-native";

import { GanttChart } from "./GanttChart";

test("on Android, the first day is scrolled into view again once the chart is wider, as on a foldable phone that is opened", () => {
  jest.useFakeTimers();
  const system = jest.replaceProperty(Platform, "OS", "android");
  const scrollTo = jest.spyOn(ScrollView.prototype, "scrollTo");
  render(<GanttChart rows={[]} height={0} onPress={() => {}} onDragged={async () => true} />);
  const frame = screen.UNSAFE_root.findAll(
    ({ type, props }) => typeof type === "string" && props.onLayout,
  )[0]!;
  for (const width of [350, 700]) {
    fireEvent(frame, "layout", { nativeEvent: { layout: { width } } });
    scrollTo.mockClear();
    act(() => jest.advanceTimersByTime(50));
    expect(scrollTo).toHaveBeenLastCalledWith({ x: 2 * width, animated: false });
  }
  system.restore();
});
