import type { Result } from "@/common/result";
import { makeStore } from "@/testing/store";

import { retryUntilDone, retryAllNow } from "./retryUntilDone";

test("retryUntilDone loads again after an event during a request, and on reconnecting after a failure", async () => {
  jest.useFakeTimers();
  const store = makeStore();
  const failure = { error: new Error("offline") };
  const answers: Result<boolean>[] = [{ data: true }, failure, { data: true }];
  const load = jest.fn(async () => answers.shift()!);
  const onEvent = () => void store.dispatch(retryUntilDone(load, "tasks"));
  onEvent();
  onEvent();
  await jest.advanceTimersByTimeAsync(100);
  expect(load).toHaveBeenCalledTimes(2);
  retryAllNow();
  expect(load).toHaveBeenCalledTimes(3);
  jest.useRealTimers();
});
