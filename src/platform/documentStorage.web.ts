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
      const isOnItsWay = () => localStorage.getItem(prefix + key) === text;
      try {
        await store("readwrite", (texts) => {
          texts.put(text, key);
          // A page that is being left hears of no success any more, and what waits for it is undone.
          texts.transaction.commit();
          return promisifyRequest(texts.transaction);
        });
      } catch (error) {
        // The disk is full: a short text can stay where it is.
        if (isOnItsWay()) return;
        throw error;
      }
      if (isOnItsWay()) localStorage.removeItem(prefix + key);
    },
    async removeItem(key) {
      localStorage.removeItem(prefix + key);
      await del(key, store);
    },
    async getKeys() {
      const found = Object.keys(localStorage).flatMap((key) =>
        key.startsWith(prefix) ? key.slice(prefix.length) : [],
      );
      try {
        found.push(...(await keys<string>(store)));
      } catch {
        // On a full disk the database may not even open.
      }
      return [...new Set(found)];
    },
  };
}
