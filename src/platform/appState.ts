import { AppState, type AppStateStatus } from "react-native";

export type { AppStateStatus };

/** "active", "background", or on iOS "inactive" while the app is left or covered. */
export function getAppState(): AppStateStatus {
  return AppState.currentState as AppStateStatus;
}

export function onAppStateChange(listener: (state: AppStateStatus) => void): () => void {
  const subscription = AppState.addEventListener("change", listener);
  return () => subscription.remove();
}

/** Resolves when the app is active, at once if it already is. */
export async function waitUntilActive(): Promise<void> {
  if (getAppState() === "active") return;
  await new Promise<void>((resolve) => {
    const stop = onAppStateChange((state) => {
      if (state !== "active") return;
      stop();
      resolve();
    });
  });
}
