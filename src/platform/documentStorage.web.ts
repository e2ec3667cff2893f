import { createStore, del, get, keys, promisifyRequest } from "idb-keyval";

import type { DocumentStorage } from "./documentStorage";

export type { DocumentStorage };

/** Up to this length a text is kept safe on its way. */
const SHORT = 100_000;

/**
 * IndexedDB: localStorage holds 5 MB only. But some browsers drop what is written there while the page is being left, so
 * a short text also stands in localStorage until it has arrived.
 */
export function openDocumentStorage(id: string): DocumentStorage {
  const store = createStore(`documents.${id}`, "texts");
  const prefix = `documents.${id}.`;
  return {
    getItem: async (key) => localStorage.getItem(prefix + key) ?? (await get<string>(key, store)) ?? null,
    async setItem(key, text) {
      localStorage.removeItem(prefix + key);
      try {
        if (text.length < SHORT) localStorage.setItem(prefix + key, text);
      } catch {
        // It is full.
      }
      await store("readwrite", (texts) => {
        texts.put(text, key);
        // A page that is being left hears of no success any more, and what waits for it is undone.
        texts.transaction.commit();
        return promisifyRequest(texts.transaction);
      });
      if (localStorage.getItem(prefix + key) === text) localStorage.removeItem(prefix + key);
    },
    async removeItem(key) {
      localStorage.removeItem(prefix + key);
      await del(key, store);
    },
    async getKeys() {
      const onTheirWay = Object.keys(localStorage).filter((key) => key.startsWith(prefix));
      return [
        ...new Set([...onTheirWay.map((key) => key.slice(prefix.length)), ...(await keys<string>(store))]),
      ];
    },
  };
}
