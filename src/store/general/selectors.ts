import { createSelector } from "reselect";

import { General } from "@/constants/general";

import type { RootState } from "../types";

/** The service's settings for clients. */
export const getConfig = (state: RootState) => state.entities.general.config;

export const getCurrentVersion = (state: RootState) => getConfig(state).Version;

export const getServerVersion = (state: RootState) => state.entities.general.serverVersion;

/** Whether the app is in the foreground. */
export const getAppState = (state: RootState) => state.entities.general.appState;

export const getCurrentPath = (state: RootState) => state.entities.general.currentPath;

export const getSupportedTimezones = (state: RootState) => state.entities.general.timezones;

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

export const canUploadFilesOnMobile = (state: RootState) =>
  getConfig(state).EnableFileAttachments !== "false";

export const canDownloadFilesOnMobile = (state: RootState) =>
  getConfig(state).EnableMobileFileDownload !== "false";

/** Whether the server is of the release, or a development or numbered build of the one that led to it. */
function hasRelease(serverVersion: string, release: string, before: string) {
  const isAtLeast = (wanted: string) => {
    const [parts, wantedParts] = [serverVersion, wanted].map((text) => text.split(".").map(parseFloat));
    const difference = [0, 1, 2].map((i) => (parts?.[i] || 0) - (wantedParts?.[i] || 0)).find(Boolean);
    return (difference ?? 0) >= 0;
  };
  const isBuildBefore = serverVersion.startsWith(`${before}.`) && /^\d+\.\d+\.\d\.\d{4}/.test(serverVersion);
  return isAtLeast(release) || (isAtLeast(before) && (isBuildBefore || serverVersion.includes("dev")));
}

export const hasNewPermissions = (state: RootState) => hasRelease(getServerVersion(state), "4.9.0", "4.8");

export const isCompatibleWithJoinViewTeamPermissions = (state: RootState) =>
  hasRelease(getServerVersion(state), "5.10.0", "5.8");
