import { act, renderHook } from "@testing-library/react-native";

import { DAY, MINUTE } from "@/constants/general";

import { useToday } from "./useToday";

beforeEach(() => jest.useFakeTimers({ now: new Date(2026, 11, 31, 23, 59, 30) }));
afterEach(() => jest.useRealTimers());

test("all rows change to the new day with one shared timer, even after the computer has slept", async () => {
  const rows = [await renderHook(useToday), await renderHook(useToday)];
  const getDays = () => rows.map(({ result }) => new Date(result.current).toDateString());
  expect(getDays()).toEqual(["Thu Dec 31 2026", "Thu Dec 31 2026"]);
  expect(jest.getTimerCount()).toBe(1);

  await act(() => jest.advanceTimersByTime(MINUTE));
  expect(getDays()).toEqual(["Fri Jan 01 2027", "Fri Jan 01 2027"]);

  jest.setSystemTime(Date.now() + 3 * DAY);
  await act(() => jest.advanceTimersByTime(MINUTE));
  expect(getDays()).toEqual(["Mon Jan 04 2027", "Mon Jan 04 2027"]);

  for (const row of rows) await row.unmount();
  expect(jest.getTimerCount()).toBe(0);
});
