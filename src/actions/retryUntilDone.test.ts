import type { Result } from "@/common/result";
import { checkoutEnterprise } from "@/store/enterprise/actions";
import { makeStore } from "@/testing/store";

import { retryUntilDone, retryAllNow } from "./retryUntilDone";

beforeEach(() => jest.useFakeTimers());
afterEach(() => jest.useRealTimers());

test("retryUntilDone loads again after an event during a request, and on reconnecting after a failure", async () => {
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
});

test("retryUntilDone gives up when the user has left the enterprise", async () => {
  const store = makeStore();
  const load = jest.fn(async () => ({ error: new Error("offline") }));
  const isOver = store.dispatch(retryUntilDone(load));
  store.dispatch(checkoutEnterprise("next"));
  await isOver;
  retryAllNow();
  await jest.advanceTimersByTimeAsync(100_000);
  expect(load).toHaveBeenCalledTimes(1);
});
