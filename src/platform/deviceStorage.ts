import { devicePolicy } from "./devicePolicy";
import { getItem, setItem } from "./storage";

/** Stores the few flags that are not part of the persisted store. */
export const KeyValueStorage = {
  async setStorageAsync(key: string, value: string): Promise<true> {
    await setItem(key, value);
    return true;
  },
  getStorageAsync: getItem,
};

/**
 * Preferences and files that the app shares with native code on iOS. On other systems there is no such code:
 * nothing is written and every read gives null.
 */
export const PreferenceBucket = {
  async getPreference(name: string): Promise<unknown> {
    const text = (await devicePolicy?.getPreference?.(name)) ?? null;
    if (text === null) return null;
    try {
      return JSON.parse(text);
    } catch {
      return text;
    }
  },
  async setPreference(name: string, value: string): Promise<void> {
    await devicePolicy?.setPreference?.(name, value);
  },
  async removePreference(name: string): Promise<void> {
    await devicePolicy?.removePreference?.(name);
  },
  async writeToFile(name: string, content: string): Promise<void> {
    await devicePolicy?.writeSharedFile?.(name, content);
  },
  async removeFile(name: string): Promise<void> {
    await devicePolicy?.removeSharedFile?.(name);
  },
};
