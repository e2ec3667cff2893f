import { useEffect, useEffectEvent } from "react";

import { AppEventBus, type AppEventName, type AppEvents } from "@/common/appEventBus";

import { RuntimeState } from "./runtimeState";

/** Listens to an app event only while the screen is visible: events that name no screen are not for covered ones. */
export function useScreenEvent<E extends AppEventName>(
  componentId: string,
  name: E,
  listener: (payload: AppEvents[E]) => void,
) {
  const onEvent = useEffectEvent(listener);
  useEffect(
    () =>
      AppEventBus.on(name, (payload) => {
        if (RuntimeState.isShown(componentId)) onEvent(payload);
      }),
    [componentId, name],
  );
}
