import { useEffect, useState } from "react";

import { makeLoader } from "@/common/makeLoader";
import { useStableCallback } from "@/common/useStableCallback";

import { useReconnected } from "./useReconnected";

/** A loader for as long as the component is mounted. What has failed is repeated as soon as the connection is back. */
export function useLoader(load: Parameters<typeof makeLoader>[0]) {
  const loadNow = useStableCallback(load);
  const [loader] = useState(() => makeLoader(loadNow));
  useReconnected(loader.retryNow);
  useEffect(() => loader.stop, [loader]);
  return loader;
}
