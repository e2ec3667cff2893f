import { makeDwellTimer } from "./makeDwellTimer";

beforeEach(() => jest.useFakeTimers());

it("reports only items that stay in view long enough", () => {
  const report = jest.fn();
  const dwellTimer = makeDwellTimer<number>(300, report);
  dwellTimer.update([1, 2]);
  jest.advanceTimersByTime(200);
  dwellTimer.update([2, 3]);
  jest.advanceTimersByTime(99);
  expect(report).not.toHaveBeenCalled();
  jest.advanceTimersByTime(1);
  expect(report.mock.lastCall).toEqual([[2]]);
  jest.advanceTimersByTime(200);
  expect(report.mock.lastCall).toEqual([[2, 3]]);

  report.mockClear();
  dwellTimer.update([]);
  dwellTimer.update([3]);
  jest.advanceTimersByTime(299);
  expect(report).not.toHaveBeenCalled();
  dwellTimer.stop();
  jest.advanceTimersByTime(1000);
  expect(report).not.toHaveBeenCalled();
});
