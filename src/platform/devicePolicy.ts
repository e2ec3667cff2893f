import { requireOptionalNativeModule } from "expo";

/** The interface of `modules/device-policy`. The functions for the shared container exist only on iOS. */
interface DevicePolicyModule {
  getManagedConfig(): Promise<Record<string, string>>;
  addListener(event: "onManagedConfigChange", listener: () => void): { remove(): void };
  exitApp(): void;
  /** Returns the description of the native exception that ended the last run, but only once. */
  takeNativeCrash(): string | null;
  /** Leaves the screen out of the task switcher and of screenshots. Android only. */
  hideScreen?(on: boolean): Promise<void>;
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
