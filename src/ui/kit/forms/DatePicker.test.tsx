import { act, fireEvent, render, screen } from "@testing-library/react-native";
import { Platform, ScrollView } from "react-native";

import { dismissSpecifiedModal } from "@/navigation/helpers";
import DatePicker, { type DatePickerProps } from "@/ui/kit/forms/DatePicker";

jest.mock("@/navigation/helpers", () => ({ dismissSpecifiedModal: jest.fn(async () => {}) }));
jest.mock("react-native-safe-area-context", () => ({ useSafeAreaInsets: () => ({ bottom: 0 }) }));

const log: unknown[] = [];

beforeEach(() => {
  jest.useFakeTimers();
  log.length = 0;
  jest.mocked(dismissSpecifiedModal).mockImplementation(async () => void log.push("dismissed"));
});
afterEach(() => jest.useRealTimers());

function open(props: DatePickerProps) {
  render(
    <DatePicker
      componentId="sheet"
      onCancelPress={() => log.push("cancelled")}
      onConfirmPress={(date) => log.push(date)}
      handleClose={() => log.push("closed")}
      {...props}
    />,
  );
}

const wait = (ms: number) => act(() => jest.advanceTimersByTime(ms));
/** Scrolls a wheel to each of the given rows, one after the other. */
function turn(wheel: number, ...rows: number[]) {
  const scroller = () => screen.getAllByRole("adjustable")[wheel]!;
  for (const row of rows) fireEvent.scroll(scroller(), { nativeEvent: { contentOffset: { y: row * 40 } } });
}
const shown = () => screen.getAllByRole("adjustable").map((wheel) => wheel.props.accessibilityValue.text);

test("the 31st is restored after a turn past February, and seconds are dropped", () => {
  open({ mode: "date", minuteStep: 1, defaultValue: new Date(2026, 0, 31, 9, 5, 45) });
  turn(1, 1);
  expect(shown()).toEqual(["2026年", "2月", "28日"]);
  turn(1, 2);
  expect(shown()).toEqual(["2026年", "3月", "31日"]);
  fireEvent.press(screen.getByText("确定"));
  fireEvent.press(screen.getByText("取消"));
  wait(1000);
  expect(log).toEqual(["dismissed", new Date(2026, 2, 31, 9, 5)]);
});

test("on Android, the 31st is restored once its row is there, even if the phone reports the 28th late", () => {
  const system = jest.replaceProperty(Platform, "OS", "android");
  open({ mode: "date", defaultValue: new Date(2026, 0, 31) });
  turn(1, 1, 2);
  const scrollTo = jest.spyOn(ScrollView.prototype, "scrollTo").mockClear();
  turn(2, 27);
  wait(50);
  expect(scrollTo).toHaveBeenLastCalledWith({ y: 30 * 40, animated: false });
  system.restore();
});

test("the hour stays the same when another day offers more hours", () => {
  open({ minDate: new Date(2026, 0, 30, 17, 30), defaultValue: new Date(2026, 0, 30, 18) });
  turn(2, 1);
  expect(shown()).toEqual(["2026年", "1月", "31日", "18时", "0分"]);
  // The new wheel opens there: Android cannot scroll to rows that are added at the same time.
  expect(screen.getAllByRole("adjustable")[3]!.props.contentOffset.y).toBe(18 * 40);
});

test("the days keep their wheel while the months turn, or it would stop under the finger", () => {
  open({ mode: "date", defaultValue: new Date(2026, 0, 15) });
  turn(2, 19);
  turn(1, 1, 2, 3);
  expect(shown()).toEqual(["2026年", "4月", "20日"]);
  // A new wheel would have opened at the 20th.
  expect(screen.getAllByRole("adjustable")[2]!.props.contentOffset.y).toBe(14 * 40);
});

test("the sheet slides out before it is dismissed on cancel", () => {
  open({});
  const confirm = screen.getByText("确定");
  fireEvent.press(screen.getByText("取消"));
  fireEvent.press(confirm);
  expect(log).toEqual(["cancelled"]);
  wait(1000);
  expect(log).toEqual(["cancelled", "dismissed", "closed"]);
});
