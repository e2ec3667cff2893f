import type { DocumentStorage } from "@/platform/documentStorage";

import { arrToIdProfileRecord } from "./dataHelpers";
import type { PostsState } from "./posts/reducer";
import type { PendingPostGroup, StoredPost } from "./posts/types";
import type { StoredDocument } from "./storedDocument";
import { openEntries } from "./storedEntries";

interface Unsent {
  group: PendingPostGroup;
  posts: StoredPost[];
}

/** Opens the storage for posts that are being sent, with one entry per group. */
export function openUnsentPosts(storage: DocumentStorage) {
  const entries = openEntries(storage, "unsent.");

  return {
    write: ({ groupPendingIds, posts }: PostsState) =>
      entries.write(
        new Map(
          groupPendingIds.map((group) => {
            const unsent: Unsent = { group, posts: group.pending_ids.flatMap((id) => posts[id] ?? []) };
            return [group.id, JSON.stringify(unsent)];
          }),
        ),
      ),

    /** Adds the stored unsent posts that the document lacks, such as those of other browser tabs. */
    async addTo(document: StoredDocument): Promise<StoredDocument> {
      const { entities } = document;
      const stored = entities?.posts;
      if (!stored) return document;
      const restored: Unsent[] = [];
      for (const text of await entries.read()) {
        const unsent = JSON.parse(text) as Unsent;
        const isKnown = stored.groupPendingIds.some(({ id }) => id === unsent.group.id);
        const isOwn = unsent.posts.every(({ user_id }) => user_id === entities.users?.currentUserId);
        if (isOwn && !isKnown) restored.push(unsent);
      }
      // Pending ids decrease with time.
      restored.sort((a, b) => b.group.pending_ids[0]! - a.group.pending_ids[0]!);
      const posts = {
        ...stored,
        groupPendingIds: [...stored.groupPendingIds, ...restored.map(({ group }) => group)],
        posts: {
          ...stored.posts,
          ...arrToIdProfileRecord(
            restored.flatMap((unsent) => unsent.posts),
            ({ id }) => id,
          ),
        },
      };
      return { ...document, entities: { ...entities, posts } };
    },
  };
}
