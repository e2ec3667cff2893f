import { AppConfig } from "@/constants/appConfig";
import type { Ms } from "@/records/common";

import { getConfig } from "./general/selectors";
import { StoreHolder } from "./storeHolder";

interface Metric {
  name: string;
  startTime: Ms;
  endTime: Ms;
}

/** Measures how long the app takes to start. Kept in memory, and only if both the build and the service allow it. */
export const StartupMetrics = {
  /** When the phone started the app; 0 while unknown. */
  appStartTime: 0,
  metrics: [] as Metric[],
  currentMetrics: {} as Record<string, Omit<Metric, "endTime"> | undefined>,

  canSendTelemetry() {
    const { store } = StoreHolder;
    return AppConfig.TelemetryEnabled && !!store && getConfig(store.getState()).EnableDiagnostics === "true";
  },

  setAppStartTime(time: Ms) {
    this.appStartTime = time;
  },

  start(names: string[], startTime?: Ms) {
    if (!this.canSendTelemetry()) return;
    for (const name of names) this.currentMetrics[name] = { name, startTime: startTime || Date.now() };
  },

  include(records: Metric[]) {
    if (this.canSendTelemetry()) this.metrics.push(...records);
  },

  remove(names: string[]) {
    for (const name of names) delete this.currentMetrics[name];
  },
};
