import { useState } from "react";

import type { Result } from "@/common/result";

/** As `Loaded` takes it. */
export interface Answer<T> {
  value: T | undefined;
  load: () => Promise<Result<T>>;
}

/** What a screen asks for once and keeps for itself. */
export function useFetchOnce<T>(ask: () => Promise<Result<T>>): Answer<T> {
  const [value, setValue] = useState<T>();
  const load = async () => {
    const result = await ask();
    if (result.data) setValue(result.data);
    return result;
  };
  return { value, load };
}
