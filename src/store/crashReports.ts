import { Platform } from "react-native";

import { AppConfig } from "@/constants/appConfig";
import { crashReporter } from "@/platform/crashReporter";

import { getConfig } from "./general/selectors";
import type { GetState } from "./types";
import { getCurrentUser } from "./users/selectors";

export const LOGGER_EXTENSION = "extension";
export const LOGGER_WARNING = "warning";

export function initializeSentry() {
  const { SentryEnabled, SentryDsnAndroid, SentryDsnIos, SentryOptions } = AppConfig;
  const clientKey = Platform.select({ android: SentryDsnAndroid, ios: SentryDsnIos });
  if (SentryEnabled && clientKey) crashReporter.start(clientKey, SentryOptions);
}

export function captureException(error: unknown, logger: string, store: { getState: GetState }) {
  report(store, () => crashReporter.captureException(error, { logger }));
}

export function captureMessage(message: string, logger: string, store: { getState: GetState }) {
  report(store, () => crashReporter.captureMessage(message, { logger }));
}

/** Sends a report with details of the user and the server, if both the build and the server allow it. */
function report({ getState }: { getState: GetState }, send: () => void) {
  if (!AppConfig.SentryEnabled) return;
  try {
    const config = getConfig(getState());
    const user = getCurrentUser(getState());
    if (!user || (config.EnableDiagnostics ?? "true") !== "true") return;

    const { BuildDate, BuildEnterpriseReady, BuildHash, BuildHashEnterprise, BuildNumber } = config;
    const extra = { locale: user.locale, roles: user.props?.roles };
    crashReporter.setUserContext({ userID: user.id, email: "", username: "", extra });
    crashReporter.setExtraContext({
      config: { BuildDate, BuildEnterpriseReady, BuildHash, BuildHashEnterprise, BuildNumber },
    });
    crashReporter.setTagsContext({ serverBuildHash: BuildHash, serverBuildNumber: BuildNumber });
    send();
  } catch {
    // A failing report must not add a second failure to the first.
  }
}
