import { DeviceEventEmitter, Platform } from "react-native";

import { AppConfig } from "@/constants/appConfig";
import { StartupMetrics } from "@/store/startupMetrics";
import { StoreHolder } from "@/store/storeHolder";
import type { AppStore } from "@/store/types";

import { listenForNativeMetrics } from "./nativeMetrics";

const times = { appReload: 10, processPackagesStart: 20, processPackagesEnd: 30, appContentAppeared: 40 };

const launch = (telemetry: boolean, diagnostics: string) => {
  jest.replaceProperty(Platform, "OS", "android");
  jest.replaceProperty(AppConfig, "TelemetryEnabled", telemetry);
  const state = { entities: { general: { config: { EnableDiagnostics: diagnostics } } } };
  StoreHolder.store = { getState: () => state } as unknown as AppStore;
  Object.assign(StartupMetrics, { appStartTime: 0, metrics: [], currentMetrics: {} });
  listenForNativeMetrics();
  DeviceEventEmitter.emit("nativeMetrics", times);
};

afterEach(() => {
  StoreHolder.store = null;
  jest.restoreAllMocks();
});

test("startup metrics are recorded only when the build and the service allow it", () => {
  launch(false, "true");
  expect(StartupMetrics).toMatchObject({ appStartTime: 0, metrics: [], currentMetrics: {} });

  launch(true, "false");
  expect(StartupMetrics).toMatchObject({ appStartTime: 10, metrics: [], currentMetrics: {} });

  launch(true, "true");
  expect(StartupMetrics.metrics.map(({ startTime, endTime }) => [startTime, endTime])).toEqual([
    [20, 30],
    [10, 40],
  ]);
  expect(StartupMetrics.currentMetrics["start:overall"]?.startTime).toBe(10);

  DeviceEventEmitter.emit("nativeMetrics", times);
  expect(StartupMetrics.metrics).toHaveLength(2);
});
