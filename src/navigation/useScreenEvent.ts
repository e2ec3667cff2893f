import { useEffect, useLayoutEffect, useRef } from "react";
import { AppEventBus } from "@/common/appEventBus";

import { RuntimeState } from "./runtimeState";

/** Hears an app event only while the screen is seen: an event without an address is not for the screens below. */
export function useScreenEvent<T>(componentId: string, name: string, listener: (payload: T) => void) {
  const latest = useRef(listener);
  useLayoutEffect(() => void (latest.current = listener));
  useEffect(
    () =>
      AppEventBus.on(name, (payload: T) => {
        if (RuntimeState.navigationComponentIdStack.includes(componentId)) latest.current(payload);
      }),
    [componentId, name],
  );
}
