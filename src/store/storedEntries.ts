import type { DocumentStorage } from "@/platform/documentStorage";

/**
 * Texts that stand beside the document, each by a key of its own: the pages of a browser share the storage, and each
 * writes its own document over that of the others.
 */
export function openEntries(storage: DocumentStorage, prefix: string) {
  const written = new Map<string, string>();

  return {
    /** All at once: a page that is being left waits for no answer. */
    async write(texts: Map<string, string>) {
      const changed = [...texts].filter(([key, text]) => written.get(key) !== text);
      const gone = [...written.keys()].filter((key) => !texts.has(key));
      await Promise.all([
        ...changed.map(([key, text]) =>
          storage.setItem(prefix + key, text).then(() => written.set(key, text)),
        ),
        ...gone.map((key) => storage.removeItem(prefix + key).then(() => written.delete(key))),
      ]);
    },

    /** What all pages have left. Those that the caller doesn't take over go with the next writing. */
    async read(): Promise<string[]> {
      for (const key of await storage.getKeys()) {
        const text = key.startsWith(prefix) && (await storage.getItem(key));
        if (text) written.set(key.slice(prefix.length), text);
      }
      return [...written.values()];
    },
  };
}
