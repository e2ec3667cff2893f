import { useEffect } from "react";

import { useLoad } from "./useLoad";

/** Asks for something whenever it is missing, and again when `of`, on which the request depends, is another. */
export function useLoadMissing(isMissing: boolean, load: Parameters<typeof useLoad>[0], of?: unknown) {
  const request = useLoad(load);
  const { loader } = request;
  useEffect(() => {
    if (isMissing) loader.start();
  }, [isMissing, of, loader]);
  return request;
}
