import { fireEvent, render, screen } from "@testing-library/react-native";
import { StyleSheet } from "react-native";

import { DAY } from "@/constants/general";
import { Colors } from "@/constants/theme";

import { GanttBars } from "./GanttBars";
import { ROW_HEIGHT, type GanttRow } from "./rows";

const rows = Array.from({ length: 200 }, (_, i): GanttRow => {
  const shown = {
    id: `${i}`,
    key: `${i}`,
    name: `任务${i}`,
    progress: 0,
    color: Colors.primary,
    progressDraggable: false,
  };
  const days = {
    start: DAY,
    end: 2 * DAY,
    startDummied: false,
    endDummied: false,
    virtualStart: 0,
    virtualEnd: 0,
  };
  return { ...shown, ...days, top: i * ROW_HEIGHT };
});
const chart = (count: number, viewStart = 0) => (
  <GanttBars
    rows={rows.slice(0, count)}
    height={count * ROW_HEIGHT}
    calendar={{ start: 0, end: 7 * DAY }}
    calendarWidth={700}
    viewStart={viewStart}
    scrollEnabled
    onDraggingChange={() => {}}
    onDragged={async () => true}
  />
);

test("a filtered chart shows its rows even if it was scrolled past them", () => {
  const { rerender } = render(chart(200));
  const scroller = screen.getByTestId("gantt-y");
  fireEvent(scroller, "layout", { nativeEvent: { layout: { height: 400 } } });
  fireEvent.scroll(scroller, { nativeEvent: { contentOffset: { y: 6000 } } });
  expect(screen.getByLabelText("任务150 0%")).toBeVisible();
  expect(screen.queryByLabelText("任务29 0%")).toBeNull();
  rerender(chart(30));
  expect(screen.getByLabelText("任务29 0%")).toBeVisible();
});

test("a bar's name stays at the edge of the view while the bar is partly visible", () => {
  const { rerender } = render(chart(1));
  fireEvent(screen.getByTestId("gantt-y"), "layout", { nativeEvent: { layout: { height: 400 } } });
  const getLeft = () =>
    StyleSheet.flatten(screen.getByText("任务0 0%", { includeHiddenElements: true }).props.style).left;
  const start = getLeft();
  rerender(chart(1, 1.5 * DAY));
  expect(getLeft()).toBe(start + 50);
  rerender(chart(1, 3 * DAY));
  expect(getLeft()).toBe(start);
});
