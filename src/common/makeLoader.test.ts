import { makeLoader } from "./makeLoader";

jest.mock("./afterPaint", () => ({ afterPaint: (task: () => void) => void setTimeout(task) }));

beforeEach(() => jest.useFakeTimers());

const pass = (ms: number) => jest.advanceTimersByTimeAsync(ms);

it("loads once more when started during a request", async () => {
  let answer = (_: boolean) => {};
  const load = jest.fn(() => new Promise<boolean>((resolve) => (answer = resolve)));
  const { start } = makeLoader(load);
  start();
  start();
  start();
  expect(load).toHaveBeenCalledTimes(1);
  answer(true);
  await pass(1);
  expect(load).toHaveBeenCalledTimes(2);
  answer(true);
  await pass(1e6);
  expect(load).toHaveBeenCalledTimes(2);
});

it("retries a failed load with growing pauses, at once after `retryNow`, never after `stop`", async () => {
  const load = jest.fn(async () => false);
  const loader = makeLoader(load);
  loader.start();
  await pass(1999);
  loader.start();
  expect(load).toHaveBeenCalledTimes(1);
  await pass(1);
  expect(load).toHaveBeenCalledTimes(2);
  await pass(3999);
  expect(load).toHaveBeenCalledTimes(2);
  loader.retryNow();
  expect(load).toHaveBeenCalledTimes(3);
  await pass(0);
  loader.stop();
  await pass(1e6);
  loader.retryNow();
  expect(load).toHaveBeenCalledTimes(3);
});

it("repeats a load that asks for it, but not after stop", async () => {
  const load = jest.fn(async () => "again" as const);
  const { start, stop } = makeLoader(load);
  load.mockResolvedValueOnce("again").mockImplementationOnce(async () => {
    stop();
    return "again";
  });
  start();
  await pass(1e6);
  expect(load).toHaveBeenCalledTimes(2);
});
