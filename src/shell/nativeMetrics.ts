import { DeviceEventEmitter, Platform } from "react-native";

import { AppConfig } from "@/constants/appConfig";
import type { Ms } from "@/records/common";
import { StartupMetrics } from "@/store/startupMetrics";

interface NativeMetrics {
  appReload: Ms;
  processPackagesStart: Ms;
  processPackagesEnd: Ms;
  appContentAppeared: Ms;
}

/** Android reports once how long its own part of the start took. */
export function listenForNativeMetrics() {
  if (!AppConfig.TelemetryEnabled || Platform.OS !== "android") return;
  const subscription = DeviceEventEmitter.addListener("nativeMetrics", (times: NativeMetrics) => {
    subscription.remove();
    StartupMetrics.setAppStartTime(times.appReload);
    StartupMetrics.include([
      {
        name: "start:process_packages",
        startTime: times.processPackagesStart,
        endTime: times.processPackagesEnd,
      },
      { name: "start:content_appeared", startTime: times.appReload, endTime: times.appContentAppeared },
    ]);
    StartupMetrics.start(["start:overall"], times.appReload);
  });
}
