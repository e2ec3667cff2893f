import { useEffect, useLayoutEffect, useRef, useState } from "react";

import { makeLoader } from "@/common/makeLoader";

import { useReconnected } from "./useReconnected";

/** A loader for as long as the component is mounted. What has failed is repeated as soon as the connection is back. */
export function useLoader(load: Parameters<typeof makeLoader>[0]) {
  const latest = useRef(load);
  useLayoutEffect(() => void (latest.current = load));
  // eslint-disable-next-line react-hooks/refs -- it is read when a request starts, never while drawing
  const [loader] = useState(() => makeLoader(() => latest.current()));
  useReconnected(loader.hurry);
  useEffect(() => loader.stop, [loader]);
  return loader;
}
