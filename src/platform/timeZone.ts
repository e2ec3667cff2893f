import { reloadAppAsync } from "expo";
import { Platform } from "react-native";

import { isReloadPrevented } from "./preventReload";

const nameZone = () => new Intl.DateTimeFormat().resolvedOptions().timeZone;
const zoneAtStart = nameZone();

/**
 * Restarts the app when the phone's time zone has changed, because the script engine keeps the time zone in which it
 * started, and travelers would see wrong times. While something is being written or sent, the restart waits for the
 * next call.
 */
export async function reloadOnTimeZoneChange(): Promise<void> {
  if (Platform.OS !== "web" && nameZone() !== zoneAtStart && !isReloadPrevented())
    await reloadAppAsync("The phone is in another time zone");
}
