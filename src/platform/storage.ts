import AsyncStorage from "@react-native-async-storage/async-storage";

/** Small texts by key that outlive the process. In the browser all of them share about 5 MB. */

export function getItem(key: string): Promise<string | null> {
  return AsyncStorage.getItem(key);
}

export function setItem(key: string, value: string): Promise<void> {
  return AsyncStorage.setItem(key, value);
}

export function removeItem(key: string): Promise<void> {
  return AsyncStorage.removeItem(key);
}
