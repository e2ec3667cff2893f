import { useEffect } from "react";

import { useLoad } from "./useLoad";

/** Calls `load` whenever data is missing, and again if `reloadKey`, on which the request depends, changes meanwhile. */
export function useLoadMissing(isMissing: boolean, load: Parameters<typeof useLoad>[0], reloadKey?: unknown) {
  const request = useLoad(load);
  const { loader } = request;
  useEffect(() => {
    if (isMissing) loader.start();
  }, [isMissing, reloadKey, loader]);
  return request;
}
