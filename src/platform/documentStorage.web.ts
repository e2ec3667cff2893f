import { createStore, del, get, keys, promisifyRequest } from "idb-keyval";

import type { DocumentStorage } from "./documentStorage";

export type { DocumentStorage };

/** Texts up to this length are also kept in localStorage until IndexedDB has written them. */
const MAX_SHORT_LENGTH = 100_000;

/** Whether the page is being closed. */
let isClosing = false;
/** While the user has left the page, but the browser keeps it for a way back: resolves on the return. */
let untilReturn: Promise<void> | undefined;
window.addEventListener("pagehide", ({ persisted }) => {
  isClosing = !persisted;
  if (!persisted) return;
  untilReturn = new Promise((resolve) => {
    const end = () => resolve((untilReturn = undefined));
    window.addEventListener("pageshow", end, { once: true });
  });
});

/**
 * Uses IndexedDB because localStorage holds only 5 MB. Some browsers drop what IndexedDB writes while the page is being
 * closed, so short texts are also kept in localStorage until they are written.
 */
export function openDocumentStorage(id: string): DocumentStorage {
  const openTexts = createStore(`documents.${id}`, "texts");
  // A page that is being closed gets no success event, and a transaction that waits for one is undone. A page that is
  // kept for a way back is suspended instead, and in Safari its transaction would lock the database for the next page.
  const store: typeof openTexts = async (mode, run) => {
    if (untilReturn) await untilReturn;
    return openTexts(mode, async (texts) => {
      const { transaction } = texts;
      const end = ({ persisted }: PageTransitionEvent) => {
        try {
          if (persisted) transaction.abort();
          else transaction.commit();
        } catch {
          // It has just ended.
        }
      };
      window.addEventListener("pagehide", end);
      try {
        const result = run(texts);
        if (isClosing) transaction.commit();
        return await result;
      } finally {
        window.removeEventListener("pagehide", end);
      }
    });
  };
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
