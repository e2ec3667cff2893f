import { useState } from "react";

import type { Result } from "@/common/result";

import { useLoader } from "./useLoader";

export type Load = ReturnType<typeof useLoad>;

/** A request that the screen waits for, with what there is to show of it. */
export function useLoad(load: () => Promise<Result<unknown>>) {
  const [status, setStatus] = useState<"waiting" | "loaded" | "failed">("waiting");
  const loader = useLoader(async () => {
    let error;
    do error = (await load()).error;
    while (error?.isOutdated);
    setStatus(error ? "failed" : "loaded");
    // What the service refuses once it refuses again.
    return !error || Math.floor((error.status_code ?? 0) / 100) === 4;
  });
  const retry = () => {
    setStatus("waiting");
    loader.start();
    loader.hurry();
  };
  return { status, loader, retry };
}
