import { Platform } from "react-native";

import { appVersion, getUserAgent } from "@/platform/deviceInfo";
import { ManagedConfigModule } from "@/platform/managedConfig";

import { rest } from "./requests";

const DEFAULT_TIMEOUT = 30;

/** Prepares the requests for this device, once per process. */
export async function configureNetworkClient(): Promise<void> {
  ManagedConfigModule.onChange(applyManagedConfig);
  await applyManagedConfig();
  rest.setUserAgent(`${await getUserAgent()} Qel-${Platform.OS}/${appVersion}`);
}

/** A company's VPN may have to connect first, and need more time; its administrator sets both, the time in seconds. */
async function applyManagedConfig(): Promise<void> {
  try {
    const { useVPN, timeoutVPN = "" } = await ManagedConfigModule.getConfig();
    rest.setWaitsForConnection(useVPN === "true");
    rest.setRequestTimeout(1000 * (parseInt(timeoutVPN, 10) || DEFAULT_TIMEOUT));
  } catch {
    // What was set before stays.
  }
}
