import { useEffect, useRef, useState, type RefObject } from "react";

import { getPostsAfter, getPostsBefore } from "@/actions/messaging/postPages";
import { hasFinalResult, type Result } from "@/common/result";
import type { LegendListRef } from "@/platform/list";
import type { Id } from "@/records/common";
import { useDispatch } from "@/store/hooks";
import type { PostBlock } from "@/store/posts/types";
import type { Thunk } from "@/store/types";
import { useLoader } from "@/ui/kit/pages/useLoader";

import { getOldestId, needsNewer, needsOlder, type Direction, type Surroundings } from "./reading";

export const PAGE_SIZE = 30;

/** Extends the block in both directions before the user reaches its ends. */
export function usePreloadedPages(channelId: Id, block: PostBlock, list: RefObject<LegendListRef | null>) {
  const dispatch = useDispatch();
  /** Null until the list has reached its start position. Until then, no posts may be added to the list. */
  const lastScroll = useRef<{ below: number; direction: Direction }>(null);
  const getAround = () => (list.current && lastScroll.current ? getSurroundings(list.current) : undefined);

  /** Blocks whose next page was refused. They are remembered, so that scrolling does not request the page again. */
  const [refusedBlocks] = useState(() => new WeakSet<PostBlock>());
  const load = async (page: Thunk<Promise<Result<unknown>>>) => {
    const result = await dispatch(page);
    const isFinal = hasFinalResult(result);
    if (isFinal && result.error) refusedBlocks.add(block);
    return isFinal;
  };
  const older = useLoader(async () => {
    const around = getAround();
    if (!around || refusedBlocks.has(block) || !needsOlder(block, around, lastScroll.current?.direction))
      return true;
    return load(getPostsBefore(channelId, getOldestId(block), PAGE_SIZE));
  });
  const newer = useLoader(async () => {
    const around = getAround();
    if (!around || refusedBlocks.has(block) || !needsNewer(block, around, lastScroll.current?.direction))
      return true;
    // `newest` may have been deleted. A page that begins after it would not join the block.
    return load(getPostsAfter(channelId, block.order[0] ?? block.newest, PAGE_SIZE));
  });
  const [loadNeededPages] = useState(() => () => {
    older.start();
    newer.start();
  });
  // Content that does not fill the view never causes scroll events.
  useEffect(() => list.current?.getState().listen("totalSize", loadNeededPages), [list, loadNeededPages]);
  // A page whose posts all join a folded group does not change the height either.
  useEffect(loadNeededPages, [block, loadNeededPages]);

  return {
    onReady() {
      lastScroll.current = { below: getSurroundings(list.current!).below, direction: undefined };
      loadNeededPages();
    },
    onScroll() {
      const below = getAround()?.below;
      // Measured from the newest end, so that older posts that are loaded above do not count as scrolling.
      const before = lastScroll.current?.below;
      if (below === undefined || before === undefined || below === before) return;
      lastScroll.current = { below, direction: below > before ? "up" : "down" };
      loadNeededPages();
    },
  };
}

function getSurroundings(list: LegendListRef): Surroundings {
  const { scroll, scrollLength, contentLength } = list.getState();
  return { above: scroll, below: contentLength - scroll - scrollLength, height: scrollLength };
}
