import { useEffect, useRef, useState } from "react";

import { getPostsBefore, getPostsNearby } from "@/actions/messaging/postPages";
import { hasFinalResult, isPermanentError } from "@/common/result";
import { showOperateResult } from "@/navigation/helpers";
import type { Id } from "@/records/common";
import { getPostSummaryById } from "@/store/channels/selectors";
import { useDispatch, useSelector } from "@/store/hooks";
import { getPostsChunkAroundPost, getRecentPostsChunkInChannel } from "@/store/posts/selectors";
import type { PostBlock } from "@/store/posts/types";
import type { RootState } from "@/store/types";
import { useLoader } from "@/ui/kit/pages/useLoader";

import { isContinued } from "./reading";
import { PAGE_SIZE } from "./usePreloadedPages";

/** The post at which the list opens, or 0 for the newest end. Each new `key` mounts a new list. */
interface ListStart {
  key: number;
  postId: number;
}

interface Reading {
  /** A post in the shown block, or 0 for the newest block. */
  postId: number;
  /** Whether the post at which the channel was opened is still loading. In the meantime, no other posts are shown. */
  isSought: boolean;
  /** Whether another block is being loaded. Until it has loaded, the shown block may grow, but is not replaced. */
  isOpeningOther: boolean;
  block?: PostBlock;
  start: ListStart;
}

const getBlock = (state: RootState, channelId: Id, { postId, isSought }: Reading) =>
  (postId ? getPostsChunkAroundPost(state, postId, channelId) : undefined) ??
  (isSought ? undefined : getRecentPostsChunkInChannel(state, channelId));

/** Provides the block of posts that the user is reading. It opens at `focusedPostId`, or with 0 at the newest posts. */
export function useChannelPosts(channelId: Id, focusedPostId: number, onRefused?: () => void) {
  const dispatch = useDispatch();
  const [reading, setReading] = useState<Reading>({
    postId: focusedPostId,
    isSought: focusedPostId > 0,
    isOpeningOther: false,
    start: { key: 0, postId: focusedPostId },
  });
  /** Counts the calls of `openAt`. */
  const jumps = useRef(0);
  const latestBlock = useSelector((state) => getBlock(state, channelId, reading));
  const wouldReplace = reading.isOpeningOther && !isContinued(reading.block, latestBlock);
  const block = wouldReplace ? reading.block : latestBlock;
  if (block !== reading.block) {
    const start = isContinued(reading.block, block)
      ? reading.start
      : { key: reading.start.key + 1, postId: reading.postId };
    setReading({ ...reading, block, start });
  }

  const [isLoaded, setLoaded] = useState(false);
  const [hasFailed, setFailed] = useState(false);
  const loader = useLoader(async () => {
    if (reading.isSought) {
      const { error } = await dispatch(getPostsNearby(channelId, reading.postId, PAGE_SIZE, PAGE_SIZE));
      // Without a response, the post may still be found later. If it is refused, the newest posts are shown instead.
      const hasNoResponse = !!error && !error.status_code;
      setFailed(hasNoResponse);
      if (hasNoResponse) return false;
      setReading((now) => ({ ...now, isSought: false }));
    }
    const result = await dispatch(getPostsBefore(channelId, 0, PAGE_SIZE));
    setFailed(!!result.error);
    setLoaded(!result.error);
    if (result.error && isPermanentError(result.error)) onRefused?.();
    return hasFinalResult(result);
  });

  const lastPostId = useSelector((state) => getPostSummaryById(state, channelId)?.last_post?.id ?? 0);
  const newestId = useSelector((state) => getRecentPostsChunkInChannel(state, channelId)?.newest ?? 0);
  // Another screen may remove the posts of the channel, and events announce new posts without containing them.
  const isStale = !isLoaded || !block || lastPostId > newestId;
  useEffect(() => {
    if (isStale) loader.start();
  }, [loader, isStale, lastPostId]);

  return {
    block,
    start: reading.start,
    isOpeningOther: reading.isOpeningOther,
    hasFailed,
    retry() {
      setFailed(false);
      loader.start();
      loader.retryNow();
    },
    /** Called when the user has scrolled to another post of the block, in the list with the key `listKey`. */
    moveTo(listKey: number, postId: number) {
      setReading((now) => {
        // Only changes from or to 0 are stored: any post identifies the block, which may grow but is never split.
        const isChanged = listKey === now.start.key && !now.postId !== !postId;
        return isChanged ? { ...now, postId } : now;
      });
    },
    /** Loads and shows the block around a post. With 0, returns to the newest block. */
    async openAt(postId: number) {
      const jump = ++jumps.current;
      if (postId) {
        setReading((now) => ({ ...now, isOpeningOther: true }));
        const { error } = await dispatch(getPostsNearby(channelId, postId, PAGE_SIZE, PAGE_SIZE));
        // The reader has gone elsewhere in the meantime.
        if (jump !== jumps.current) return;
        if (error) {
          setReading((now) => ({ ...now, isOpeningOther: false }));
          return void showOperateResult(false, "加载失败");
        }
      }
      setReading((now) => {
        const start = { key: now.start.key + 1, postId };
        return { ...now, postId, isOpeningOther: false, start };
      });
    },
  };
}
