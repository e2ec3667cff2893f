import { preventDoubleTap } from "@/common/preventDoubleTap";
import { throttle } from "@/common/throttle";

beforeEach(() => jest.useFakeTimers());
afterEach(() => jest.useRealTimers());

test("a second tap within the delay is dropped and does not prolong it", () => {
  const taps: number[] = [];
  const tap = preventDoubleTap((n: number) => taps.push(n), 300);
  tap(1);
  jest.advanceTimersByTime(200);
  tap(2);
  jest.advanceTimersByTime(100);
  tap(3);
  expect(taps).toEqual([1, 3]);
});

test("a burst of calls runs at once and once more after the wait; a later call runs on a timer", () => {
  const start = performance.now();
  const runs: number[] = [];
  const call = throttle((name: string) => runs.push(performance.now() - start) && name, 300, "x");
  call();
  jest.advanceTimersByTime(100);
  call();
  jest.advanceTimersByTime(100);
  call();
  jest.advanceTimersByTime(800);
  expect(runs).toEqual([0, 300]);
  call();
  expect(runs).toEqual([0, 300]);
  jest.advanceTimersByTime(1);
  expect(runs).toEqual([0, 300, 1000]);
});
