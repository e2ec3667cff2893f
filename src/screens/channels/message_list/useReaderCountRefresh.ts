import { useState } from "react";

import { reloadPosts } from "@/actions/messaging/postPages";
import type { Id } from "@/records/common";
import { useDispatch, useStore } from "@/store/hooks";
import { getRecentPostsChunkInChannel } from "@/store/posts/selectors";

import { PAGE_SIZE } from "./usePreloadedPages";

/**
 * Corrects the number of members who have not read a post. Events decrement it, but a page that is loaded while many
 * events arrive may already include some of them. Therefore, posts that were stored before the channel was opened are
 * reloaded when they come into view. The newest page is left out, because it is reloaded whenever the channel is
 * opened.
 */
export function useReaderCountRefresh(channelId: Id) {
  const dispatch = useDispatch();
  const store = useStore();
  const [staleIds] = useState(() => {
    const { order = [], newest = 0 } = getRecentPostsChunkInChannel(store.getState(), channelId) ?? {};
    // Posts that exist only on this device are left out.
    const ids = order.filter((id) => id > 0 && id <= newest);
    return new Set(ids.slice(PAGE_SIZE));
  });
  return (postIds: number[]) => {
    const first = Math.max(...postIds.filter((id) => staleIds.has(id)));
    if (!staleIds.has(first)) return;
    const page = [...staleIds].filter((id) => id <= first).slice(0, PAGE_SIZE);
    for (const id of page) staleIds.delete(id);
    void dispatch(reloadPosts(channelId, page));
  };
}
