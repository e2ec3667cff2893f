import { compareVersions } from "compare-versions";
import { createSelector } from "reselect";

import { General } from "@/constants/general";
import type { Ms } from "@/records/common";

import type { RootState } from "../types";

/** The service's settings for clients. */
export const getConfig = (state: RootState) => state.entities.general.config;

/** The version in the service's settings. `getServerVersion` returns the version that comes with its responses. */
export const getCurrentVersion = (state: RootState) => getConfig(state).Version;

export const getServerVersion = (state: RootState) => state.entities.general.serverVersion;

export const getCurrentPath = (state: RootState) => state.entities.general.currentPath;

export const getSupportedTimezones = (state: RootState) => state.entities.general.timezones;

/** Whether the app is in the foreground. */
export const getAppState = (state: RootState) => state.entities.general.appState;

/** The server address of the stored session. */
export const getCurrentUrl = (state: RootState) => state.entities.general.credentials.url;

/** The time up to which the app has received each of the service's two event queues. */
export const getLastEventAt = (state: RootState) => state.entities.general.lastEventAt;

/** A time that the service's clock has reached. The phone's clock may be ahead, so the last event is the limit. */
export const getKnownServerTime = (state: RootState): Ms =>
  Math.min(Date.now(), getLastEventAt(state).queueAt || Infinity);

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

/**
 * Whether the server has the release or a newer one, or a development build of the release, which is numbered after the
 * release `before`.
 */
function isOfRelease(version: string, release: string, before: string) {
  // Anything after the three numbers is not part of the release.
  const [numbers = ""] = /^\d+(\.\d+){0,2}/.exec(version) ?? [];
  const isAtLeast = (minimum: string) => !!numbers && compareVersions(numbers, minimum) >= 0;
  const isBuild = version.startsWith(before.replace(/0$/, "")) && /^\d+\.\d+\.\d\.\d{4}/.test(version);
  return isAtLeast(release) || ((isBuild || version.includes("dev")) && isAtLeast(before));
}

/** Whether the server grants individual permissions. */
export const hasNewPermissions = (state: RootState) => isOfRelease(getServerVersion(state), "4.9.0", "4.8.0");

/** Whether the server supports the permissions to view and to join a team. */
export const isCompatibleWithJoinViewTeamPermissions = (state: RootState) =>
  isOfRelease(getServerVersion(state), "5.10.0", "5.8.0");
