import { useState } from "react";

import { reloadPosts } from "@/actions/messaging/postPages";
import type { Id } from "@/records/common";
import { useDispatch, useStore } from "@/store/hooks";
import { getRecentPostsChunkInChannel } from "@/store/posts/selectors";

import { PAGE_SIZE } from "./usePreloadedPages";

/**
 * Events count down how many have not read a post, and a page that comes among many of them may know some already. So
 * what was stored before the channel was opened is loaded anew when it comes in view; the newest page is in any case.
 */
export function useReaderCountRefresh(channelId: Id) {
  const dispatch = useDispatch();
  const store = useStore();
  const [stored] = useState(() => {
    const { order = [], newest = 0 } = getRecentPostsChunkInChannel(store.getState(), channelId) ?? {};
    // Without those that only this device has.
    const ids = order.filter((id) => id > 0 && id <= newest);
    return new Set(ids.slice(PAGE_SIZE));
  });
  return (postIds: number[]) => {
    const first = Math.max(...postIds.filter((id) => stored.has(id)));
    if (!stored.has(first)) return;
    const page = [...stored].filter((id) => id <= first).slice(0, PAGE_SIZE);
    for (const id of page) stored.delete(id);
    void dispatch(reloadPosts(channelId, page));
  };
}
