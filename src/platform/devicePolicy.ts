import { requireOptionalNativeModule } from "expo";

/** What `modules/device-policy` offers; the functions of the shared container exist on iOS only. */
interface DevicePolicyModule {
  getManagedConfig(): Promise<Record<string, string>>;
  addListener(event: "onManagedConfigChange", listener: () => void): { remove(): void };
  exitApp(): void;
  /** Description of the native exception that ended the last run; given once. */
  takeNativeCrash(): string | null;
  /** Removes the number from the icon of the app. Android only. */
  removeBadge?(): Promise<boolean>;
  getPreference?(name: string): Promise<string | null>;
  setPreference?(name: string, value: string): Promise<void>;
  removePreference?(name: string): Promise<void>;
  writeSharedFile?(name: string, content: string): Promise<void>;
  removeSharedFile?(name: string): Promise<void>;
}

/** The app's own native module; null in the browser and in tests. */
export const devicePolicy = requireOptionalNativeModule<DevicePolicyModule>("DevicePolicy");
