import { useEffect, useEffectEvent } from "react";

import { AppEventBus, type AppEventName, type AppEvents } from "@/common/appEventBus";

import { RuntimeState } from "./runtimeState";

/** Hears an app event only while the screen is seen: an event without an address is not for the screens below. */
export function useScreenEvent<E extends AppEventName>(
  componentId: string,
  name: E,
  listener: (payload: AppEvents[E]) => void,
) {
  const report = useEffectEvent(listener);
  useEffect(
    () =>
      AppEventBus.on(name, (payload) => {
        if (RuntimeState.isShown(componentId)) report(payload);
      }),
    [componentId, name],
  );
}
