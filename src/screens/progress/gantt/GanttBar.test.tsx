import { act, render, screen } from "@testing-library/react-native";
import { StyleSheet } from "react-native";

import { Colors } from "@/constants/theme";

import { GanttBar } from "./GanttBar";

const onDraggingChange = jest.fn();
const onDragged = jest.fn();
const bar = {
  id: "t1",
  name: "布置会场",
  color: Colors.primary,
  progress: 40,
  progressDraggable: true,
  top: 0,
  offset: 0,
  width: 490,
  nameOffset: 0,
  virtualOffset: 0,
  virtualWidth: 0,
  startDummied: false,
  endDummied: false,
  calendarWidth: 1715,
  onDraggingChange,
  onDragged,
};

const handle = () => screen.getByTestId("progress-handle");
const getFill = () => StyleSheet.flatten(handle().props.style).left + 20;
const touch = (event: "Grant" | "Move" | "Release" | "Terminate", pageX = 0) =>
  act(async () => handle().props[`onResponder${event}`]({ nativeEvent: { pageX } }));
const drag = async (distance: number) => {
  await touch("Grant", 100);
  await touch("Move", 100 + distance);
  await touch("Release", 100 + distance);
};

beforeEach(() => {
  jest.clearAllMocks();
  onDragged.mockResolvedValue(true);
});

test.each([
  [49, 0.5, 245],
  [400, 1, 490],
  [-300, 0, 0],
])(
  "a handle dragged by %d pixels stays there until the stored progress changes",
  async (way, ratio, fill) => {
    render(<GanttBar {...bar} />);
    await drag(way);
    expect(onDragged).toHaveBeenCalledWith("t1", ratio, true);
    expect(getFill()).toBe(fill);
    screen.rerender(<GanttBar {...bar} progress={70} />);
    expect(getFill()).toBe(343);
  },
);

test("a refused or interrupted drag returns the handle to the stored progress", async () => {
  render(<GanttBar {...bar} />);
  onDragged.mockResolvedValueOnce(false);
  await drag(49);
  expect(getFill()).toBe(196);

  await touch("Grant", 100);
  await touch("Move", 200);
  await touch("Terminate");
  expect(getFill()).toBe(196);
  expect(onDraggingChange).toHaveBeenLastCalledWith(false);

  await drag(49);
  await drag(-49);
  expect(onDragged).toHaveBeenLastCalledWith("t1", expect.closeTo(0.4), false);
});

test("a drag counts as ended when somebody else finishes the dragged task", async () => {
  render(<GanttBar {...bar} />);
  await touch("Grant");
  expect(onDraggingChange).toHaveBeenLastCalledWith(true);
  screen.rerender(<GanttBar {...bar} progressDraggable={false} />);
  expect(onDraggingChange).toHaveBeenLastCalledWith(false);
});
