import AsyncStorage from "@react-native-async-storage/async-storage";

/** Stores small texts by key, which are kept when the app ends. In browsers, all of them share about 5 MB. */

export function getItem(key: string): Promise<string | null> {
  return AsyncStorage.getItem(key);
}

export function setItem(key: string, value: string): Promise<void> {
  return AsyncStorage.setItem(key, value);
}

export function removeItem(key: string): Promise<void> {
  return AsyncStorage.removeItem(key);
}
