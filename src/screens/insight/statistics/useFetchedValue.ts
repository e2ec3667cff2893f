import { useState } from "react";

import type { Result } from "@/common/result";

/** The properties that `Loaded` expects. */
export interface FetchedValue<T> {
  value: T | undefined;
  load: () => Promise<Result<T>>;
}

/** Keeps a value in the state of the screen. It is only requested when `load` is called, which `Loaded` does. */
export function useFetchedValue<T>(request: () => Promise<Result<T>>): FetchedValue<T> {
  const [value, setValue] = useState<T>();
  const load = async () => {
    const result = await request();
    if (result.data) setValue(result.data);
    return result;
  };
  return { value, load };
}
