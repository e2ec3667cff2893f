import { exitApp } from "./exitApp";
import type { ManagedConfig } from "./managedConfig";

export type { ManagedConfig };

/** Nobody manages a browser: the configuration is empty, so nothing of the rest is ever asked for. */
export const ManagedConfigModule = {
  getConfig: async (): Promise<ManagedConfig> => ({}),
  onChange: (_listener: () => void) => () => {},
  isDeviceSecure: async () => false,
  authenticate: async (_reason: string): Promise<void> => {
    throw new Error("A browser cannot authenticate");
  },
  supportsFaceId: async () => false,
  blurAppScreen: async (_on: boolean) => {},
  goToSecuritySettings: async () => {},
  quitApp: exitApp,
};
