import type { DocumentStorage } from "@/platform/documentStorage";

import { arrToIdProfileRecord } from "./dataHelpers";
import type { PostsState } from "./posts/reducer";
import type { PendingPostGroup, StoredPost } from "./posts/types";
import type { StoredDocument } from "./storedDocument";

const PREFIX = "unsent.";

interface Unsent {
  group: PendingPostGroup;
  posts: StoredPost[];
}

/**
 * What is being sent has an entry for each send, beside the document: the pages of a browser share the storage, and each
 * writes its own document over that of the others.
 */
export function openUnsentPosts(storage: DocumentStorage) {
  const written = new Map<string, string>();

  return {
    /** All at once: a page that is being left waits for no answer. */
    async write({ groupPendingIds, posts }: PostsState) {
      const texts = new Map(
        groupPendingIds.map((group) => {
          const unsent: Unsent = { group, posts: group.pending_ids.flatMap((id) => posts[id] ?? []) };
          return [PREFIX + group.id, JSON.stringify(unsent)];
        }),
      );
      const changed = [...texts].filter(([key, text]) => written.get(key) !== text);
      const gone = [...written.keys()].filter((key) => !texts.has(key));
      await Promise.all([
        ...changed.map(([key, text]) => storage.setItem(key, text).then(() => written.set(key, text))),
        ...gone.map((key) => storage.removeItem(key).then(() => written.delete(key))),
      ]);
    },

    /** The document with what other pages have left. What belongs to another user goes with the next writing. */
    async addTo(document: StoredDocument): Promise<StoredDocument> {
      const { entities } = document;
      const stored = entities?.posts;
      if (!stored) return document;
      const found: Unsent[] = [];
      for (const key of await storage.getKeys()) {
        const text = key.startsWith(PREFIX) && (await storage.getItem(key));
        if (!text) continue;
        written.set(key, text);
        const unsent = JSON.parse(text) as Unsent;
        const isKnown = stored.groupPendingIds.some(({ id }) => id === unsent.group.id);
        const isOwn = unsent.posts.every(({ user_id }) => user_id === entities.users?.currentUserId);
        if (isOwn && !isKnown) found.push(unsent);
      }
      // Pending ids fall with the time.
      found.sort((a, b) => b.group.pending_ids[0]! - a.group.pending_ids[0]!);
      const posts = {
        ...stored,
        groupPendingIds: [...stored.groupPendingIds, ...found.map(({ group }) => group)],
        posts: {
          ...stored.posts,
          ...arrToIdProfileRecord(
            found.flatMap((unsent) => unsent.posts),
            ({ id }) => id,
          ),
        },
      };
      return { ...document, entities: { ...entities, posts } };
    },
  };
}
