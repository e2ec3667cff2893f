import { createStore, del, get, keys, promisifyRequest } from "idb-keyval";

import type { DocumentStorage } from "./documentStorage";

export type { DocumentStorage };

/** IndexedDB: localStorage holds 5 MB only. */
export function openDocumentStorage(id: string): DocumentStorage {
  const store = createStore(`documents.${id}`, "texts");
  return {
    getItem: async (key) => (await get<string>(key, store)) ?? null,
    setItem: (key, text) =>
      store("readwrite", (texts) => {
        texts.put(text, key);
        // A page that is being left hears of no success any more, and what waits for it is undone.
        texts.transaction.commit();
        return promisifyRequest(texts.transaction);
      }),
    removeItem: (key) => del(key, store),
    getKeys: () => keys<string>(store),
  };
}
