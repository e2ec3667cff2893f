import { appBuild, appVersion } from "@/platform/deviceInfo";

export interface AppState {
  build: string;
  version: string;
  /** The version that ran at the last launch; empty on the first one. */
  previousVersion: string;
}

const initialState: AppState = { build: appBuild, version: appVersion, previousVersion: "" };

/** Changes only when the store is restored or emptied. */
export const reducer = (state = initialState): AppState => state;
