import { createMMKV } from "react-native-mmkv";

export interface DocumentStorage {
  getItem(key: string): Promise<string | null>;
  setItem(key: string, text: string): Promise<void>;
  removeItem(key: string): Promise<void>;
  getKeys(): Promise<string[]>;
}

/** Stores texts of many megabytes by key. All processes of the app that open the same id share them. */
export function openDocumentStorage(id: string): DocumentStorage {
  const store = createMMKV({ id, mode: "multi-process" });
  return {
    getItem: async (key) => store.getString(key) ?? null,
    setItem: async (key, text) => store.set(key, text),
    removeItem: async (key) => void store.remove(key),
    getKeys: async () => store.getAllKeys(),
  };
}
