import { debounce } from "./debounce";

beforeEach(() => jest.useFakeTimers());
afterEach(() => jest.useRealTimers());

test("only the last call of a burst runs", () => {
  const fn = jest.fn();
  const later = debounce(fn);
  later(1);
  jest.advanceTimersByTime(299);
  later(2);
  jest.advanceTimersByTime(299);
  expect(fn).not.toHaveBeenCalled();
  jest.advanceTimersByTime(1);
  expect(fn.mock.calls).toEqual([[2]]);
});

test("with immediate, the first call of each burst runs at once", () => {
  const fn = jest.fn();
  const atOnce = debounce(fn, 100, true);
  atOnce(1);
  atOnce(2);
  expect(fn.mock.calls).toEqual([[1]]);
  jest.advanceTimersByTime(100);
  atOnce(3);
  expect(fn.mock.calls).toEqual([[1], [3]]);
});
