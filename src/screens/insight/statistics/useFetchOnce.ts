import { useState } from "react";

import type { Result } from "@/common/result";

/** The properties that `Loaded` expects. */
export interface Answer<T> {
  value: T | undefined;
  load: () => Promise<Result<T>>;
}

/** Returns a value that a screen requests once and keeps in its own state. */
export function useFetchOnce<T>(ask: () => Promise<Result<T>>): Answer<T> {
  const [value, setValue] = useState<T>();
  const load = async () => {
    const result = await ask();
    if (result.data) setValue(result.data);
    return result;
  };
  return { value, load };
}
