import { createStore, del, get, keys, promisifyRequest } from "idb-keyval";

import type { DocumentStorage } from "./documentStorage";

export type { DocumentStorage };

/** Texts up to this length are also kept in localStorage until IndexedDB has written them. */
const MAX_SHORT_LENGTH = 100_000;

/**
 * Uses IndexedDB because localStorage holds only 5 MB. Some browsers drop what IndexedDB writes while the page is being
 * closed, so short texts are also kept in localStorage until they are written.
 */
export function openDocumentStorage(id: string): DocumentStorage {
  const openTexts = createStore(`documents.${id}`, "texts");
  // Commits each transaction at once. Otherwise it waits for an event that a page no longer gets when the user leaves it.
  // It would then be undone, or, if Safari keeps the page for a way back, lock the database for the next page.
  const store: typeof openTexts = (mode, run) =>
    openTexts(mode, (texts) => {
      const result = run(texts);
      texts.transaction.commit();
      return result;
    });
  const prefix = `documents.${id}.`;
  return {
    getItem: async (key) => localStorage.getItem(prefix + key) ?? (await get<string>(key, store)) ?? null,
    async setItem(key, text) {
      localStorage.removeItem(prefix + key);
      try {
        if (text.length < MAX_SHORT_LENGTH) localStorage.setItem(prefix + key, text);
      } catch {
        // localStorage is full.
      }
      const isInLocalStorage = () => localStorage.getItem(prefix + key) === text;
      try {
        await store("readwrite", (texts) => {
          texts.put(text, key);
          return promisifyRequest(texts.transaction);
        });
      } catch (error) {
        // The disk is full, but a short text can stay in localStorage.
        if (isInLocalStorage()) return;
        throw error;
      }
      if (isInLocalStorage()) localStorage.removeItem(prefix + key);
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
