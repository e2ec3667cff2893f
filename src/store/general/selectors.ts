import { createSelector } from "reselect";

import { General } from "@/constants/general";

import type { RootState } from "../types";

/** The service's settings for clients. */
export const getConfig = (state: RootState) => state.entities.general.config;

/** Whether the app is in the foreground. */
export const getAppState = (state: RootState) => state.entities.general.appState;

/** The server address of the stored session. */
export const getCurrentUrl = (state: RootState) => state.entities.general.credentials.url;

/** How far the app has followed the service's events. */
export const getLastEventAt = (state: RootState) => state.entities.general.lastEventAt;

export const getDeviceToken = (state: RootState) => state.entities.general.deviceToken;

export const getAutolinkedUrlSchemes = createSelector(
  (state: RootState) => getConfig(state).CustomUrlSchemes,
  (customSchemes): string[] => [
    ...General.DEFAULT_AUTOLINKED_URL_SCHEMES,
    ...(customSchemes ? customSchemes.split(",") : []),
  ],
);

export const canDownloadFilesOnMobile = (state: RootState) =>
  getConfig(state).EnableMobileFileDownload !== "false";
