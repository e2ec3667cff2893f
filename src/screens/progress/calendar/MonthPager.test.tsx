import { act, fireEvent, render, screen } from "@testing-library/react-native";
import { useState } from "react";
import { Platform, ScrollView, Text } from "react-native";

import { getMonthStart } from "@/common/time";

import { MonthPager } from "./MonthPager";

const WIDTH = 390;
const onSwipe = jest.fn();

function Calendar() {
  const [month, setMonth] = useState(() => getMonthStart(Date.now()));
  onSwipe.mockImplementation(setMonth);
  return <MonthPager month={month} onSwipe={onSwipe} renderMonth={(shown) => <Text>{shown}</Text>} />;
}

test("a swipe turns exactly one month, even if late scroll events follow", async () => {
  render(<Calendar />);
  const layout = { width: WIDTH, height: 500 };
  fireEvent(screen.root, "layout", { nativeEvent: { layout } });
  const scroll = (x: number) =>
    fireEvent.scroll(screen.getByTestId("months"), { nativeEvent: { contentOffset: { x, y: 0 } } });
  const turns = [];
  // Between quick swipes, no event reports the middle page, because scroll events are throttled.
  for (const places of [
    [1.5, 1.999, 2],
    [1.2, 2, 1],
  ]) {
    for (const x of places) scroll(x * WIDTH);
    turns.push(onSwipe.mock.calls.length);
  }
  expect(turns).toEqual([1, 2]);
});

test("on Android, the month is scrolled into view again once the pages are wider, as on a foldable phone that is opened", () => {
  jest.useFakeTimers();
  const system = jest.replaceProperty(Platform, "OS", "android");
  const scrollTo = jest.spyOn(ScrollView.prototype, "scrollTo");
  render(<Calendar />);
  for (const width of [WIDTH, 2 * WIDTH]) {
    fireEvent(screen.root, "layout", { nativeEvent: { layout: { width, height: 500 } } });
    scrollTo.mockClear();
    act(() => jest.runAllTimers());
    expect(scrollTo).toHaveBeenLastCalledWith({ x: width, animated: false });
  }
  system.restore();
});
