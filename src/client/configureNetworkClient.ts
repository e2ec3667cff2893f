import { Platform } from "react-native";

import { appVersion, getUserAgent } from "@/platform/deviceInfo";
import { ManagedConfigModule } from "@/platform/managedConfig";

import { rest } from "./requests";

const DEFAULT_TIMEOUT = 30;

/** Prepares the requests for this device, once per process. */
export async function configureNetworkClient(): Promise<void> {
  ManagedConfigModule.onChange(applyManagedConfig);
  await applyManagedConfig();
  // Browsers send their own. With this one, Firefox and Safari refuse to call a service at another address, unless the
  // service allows the header.
  if (Platform.OS !== "web") rest.setUserAgent(`${await getUserAgent()} Qel-${Platform.OS}/${appVersion}`);
}

/**
 * Applies the VPN settings of the company's administrator: whether requests wait until the VPN is connected, and their
 * timeout in seconds.
 */
async function applyManagedConfig(): Promise<void> {
  try {
    const { useVPN, timeoutVPN = "" } = await ManagedConfigModule.getConfig();
    rest.setWaitsForConnection(useVPN === "true");
    rest.setRequestTimeout(1000 * (parseInt(timeoutVPN, 10) || DEFAULT_TIMEOUT));
  } catch {
    // The previous settings stay.
  }
}
