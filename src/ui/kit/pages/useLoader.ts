import { useEffect, useState } from "react";

import { makeLoader } from "@/common/makeLoader";
import { useStableCallback } from "@/common/useStableCallback";

import { useReconnected } from "./useReconnected";

/** Creates a loader that stops on unmount. A failed request is retried as soon as the connection is back. */
export function useLoader(load: Parameters<typeof makeLoader>[0]) {
  const loadNow = useStableCallback(load);
  const [loader] = useState(() => makeLoader(loadNow));
  useReconnected(loader.retryNow);
  useEffect(() => loader.stop, [loader]);
  return loader;
}
