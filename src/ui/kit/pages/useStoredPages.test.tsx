import { act, renderHook } from "@testing-library/react-native";

import type { Result } from "@/common/result";

import { useStoredPages } from "./useStoredPages";

jest.mock("./useReconnected", () => ({ useReconnected: () => {} }));

test("a list that the user may no longer see is requested only once more", async () => {
  jest.useFakeTimers();
  const pass = () => act(() => jest.advanceTimersByTimeAsync(1000));
  const load = jest.fn(async (): Promise<Result<string[]>> => ({ data: ["a"] }));
  const { rerender } = renderHook((items: string[] | null) => useStoredPages(items, load, !!items), {
    initialProps: null,
  });
  rerender(["a"]);
  await pass();
  load.mockClear().mockResolvedValue({ error: Object.assign(new Error(), { status_code: 403 }) });
  rerender(null);
  await pass();
  expect(load).toHaveBeenCalledTimes(1);
});
