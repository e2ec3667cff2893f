import { useEffect } from "react";

import { useLoad } from "./useLoad";

/** Calls `load` whenever data is missing, and again if `of`, on which the request depends, changes in the meantime. */
export function useLoadMissing(isMissing: boolean, load: Parameters<typeof useLoad>[0], of?: unknown) {
  const request = useLoad(load);
  const { loader } = request;
  useEffect(() => {
    if (isMissing) loader.start();
  }, [isMissing, of, loader]);
  return request;
}
