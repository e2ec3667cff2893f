import type { DocumentStorage } from "@/platform/documentStorage";
import type { Id } from "@/records/common";

import type { RootState } from "./rootReducer";
import type { StoredDocument } from "./storedDocument";
import { openEntries } from "./storedEntries";
import type { ChannelDraft } from "./views/types";

interface StoredDraft {
  authorId: Id;
  channelId: Id;
  draft: Omit<ChannelDraft, "mentionIds"> & { mentionIds: Id[] };
}

/** Opens the storage for texts that the user has written in channels but not sent. */
export function openDrafts(storage: DocumentStorage) {
  const entries = openEntries(storage, "draft.");

  return {
    write({ drafts, authorId }: RootState["views"]["channel"]) {
      const texts = new Map<Id, string>();
      for (const [channelId, draft] of Object.entries(drafts)) {
        if (!draft?.message) continue;
        const stored: StoredDraft = {
          authorId,
          channelId,
          draft: { ...draft, mentionIds: [...draft.mentionIds] },
        };
        texts.set(channelId, JSON.stringify(stored));
      }
      return entries.write(texts);
    },

    async addTo(document: StoredDocument): Promise<StoredDocument> {
      const channel = document.views?.channel;
      if (!channel) return document;
      const drafts = { ...channel.drafts };
      for (const text of await entries.read()) {
        const { authorId, channelId, draft } = JSON.parse(text) as StoredDraft;
        if (authorId === channel.authorId)
          drafts[channelId] = { ...draft, mentionIds: new Set(draft.mentionIds) };
      }
      return { ...document, views: { ...document.views, channel: { ...channel, drafts } } };
    },
  };
}
