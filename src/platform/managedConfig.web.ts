import { exitApp } from "./exitApp";
import type { ManagedConfig } from "./managedConfig";

export type { ManagedConfig };

/** Browsers are not managed: the configuration is empty, so the other functions are never needed. */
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
