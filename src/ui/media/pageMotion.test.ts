import { makePageMotion } from "./pageMotion";

test("a touch stops a coasting picture where it currently is", () => {
  jest.useFakeTimers();
  const longPicture = { key: "长截图", isPicture: true, width: 1170, height: 20000 };
  const { coast, halt, getZoom } = makePageMotion(longPicture, { width: 390, height: 844 });
  const start = getZoom().y;
  coast({ x: 0, y: -2 });
  const rest = getZoom().y;
  jest.advanceTimersByTime(320);
  expect(halt()).toBe(true);
  expect(getZoom().y).toBeLessThan(start - 100);
  expect(getZoom().y).toBeGreaterThan(rest + 100);
  expect(halt()).toBe(false);
  jest.useRealTimers();
});
