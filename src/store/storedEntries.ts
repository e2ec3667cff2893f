import type { DocumentStorage } from "@/platform/documentStorage";

/**
 * Opens a storage for texts outside the document, each under its own key. They are stored separately because the tabs
 * of a browser share the storage, and each tab overwrites the document of the others.
 */
export function openEntries(storage: DocumentStorage, prefix: string) {
  const storedTexts = new Map<string, string>();

  return {
    /** Starts all writes at once, because a page that is being closed does not wait for them. */
    async write(texts: Map<string, string>) {
      const changed = [...texts].filter(([key, text]) => storedTexts.get(key) !== text);
      const removedKeys = [...storedTexts.keys()].filter((key) => !texts.has(key));
      await Promise.all([
        ...changed.map(([key, text]) =>
          storage.setItem(prefix + key, text).then(() => storedTexts.set(key, text)),
        ),
        ...removedKeys.map((key) => storage.removeItem(prefix + key).then(() => storedTexts.delete(key))),
      ]);
    },

    /** Returns the texts of all tabs. The next `write` removes those that the caller does not pass to it. */
    async read(): Promise<string[]> {
      for (const key of await storage.getKeys()) {
        const text = key.startsWith(prefix) && (await storage.getItem(key));
        if (text) storedTexts.set(key.slice(prefix.length), text);
      }
      return [...storedTexts.values()];
    },
  };
}
