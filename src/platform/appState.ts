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
