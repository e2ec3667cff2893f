import { useState } from "react";

import { hasFinalResult, type Result } from "@/common/result";

import { useLoader } from "./useLoader";

export type Load = ReturnType<typeof useLoad>;

/** Wraps a request that the screen waits for. Returns its status to show, its loader and a function to retry it. */
export function useLoad(load: () => Promise<Result<unknown>>) {
  const [status, setStatus] = useState<"waiting" | "loaded" | "failed">("waiting");
  const loader = useLoader(async () => {
    const result = await load();
    const { error } = result;
    if (error?.isOutdated) return "again";
    setStatus(error ? "failed" : "loaded");
    return hasFinalResult(result);
  });
  const retry = () => {
    setStatus("waiting");
    loader.start();
    loader.retryNow();
  };
  return { status, loader, retry };
}
