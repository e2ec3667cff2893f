import { reloadAppAsync } from "expo";
import { Platform } from "react-native";

import { isReloadPrevented } from "./preventReload";

const nameZone = () => new Intl.DateTimeFormat().resolvedOptions().timeZone;
const zoneAtStart = nameZone();

/**
 * The phones' script engine keeps the time zone that it has started in, so that travellers would see wrong times. Where
 * something is being written or sent, the next call sees to it.
 */
export async function reloadOnTimeZoneChange(): Promise<void> {
  if (Platform.OS !== "web" && nameZone() !== zoneAtStart && !isReloadPrevented())
    await reloadAppAsync("The phone is in another time zone");
}
