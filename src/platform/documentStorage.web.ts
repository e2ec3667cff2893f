import { createStore, del, get, set } from "idb-keyval";
import type { DocumentStorage } from "./documentStorage";

export type { DocumentStorage };

/** IndexedDB: localStorage holds 5 MB only. */
export function openDocumentStorage(id: string): DocumentStorage {
  const store = createStore(`documents.${id}`, "texts");
  return {
    getItem: async (key) => (await get<string>(key, store)) ?? null,
    setItem: (key, text) => set(key, text, store),
    removeItem: (key) => del(key, store),
  };
}
