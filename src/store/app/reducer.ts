import { appBuild, appVersion } from "@/platform/deviceInfo";

export interface AppState {
  build: string;
  version: string;
  /** The app's version at the previous launch; empty at the first launch. */
  previousVersion: string;
}

const initialState: AppState = { build: appBuild, version: appVersion, previousVersion: "" };

/** This state changes only when the store is restored or reset. */
export const reducer = (state = initialState): AppState => state;
