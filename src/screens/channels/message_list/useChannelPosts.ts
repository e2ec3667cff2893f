import { useEffect, useState } from "react";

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

/** Where the list begins: at a post, or with 0 at the newest end. Each `key` is a new list. */
interface ListStart {
  key: number;
  postId: number;
}

interface Reading {
  /** The shown run is the one around this post; 0: the newest. */
  postId: number;
  /** The channel was opened at that post and shows nothing before it has come. */
  isSought: boolean;
  /** Another run is on its way: until it can take the place of this one at a stroke, this one stays as it is. */
  isLeaving: boolean;
  run?: PostBlock;
  start: ListStart;
}

const getRun = (state: RootState, channelId: Id, { postId, isSought }: Reading) =>
  (postId ? getPostsChunkAroundPost(state, postId, channelId) : undefined) ??
  (isSought ? undefined : getRecentPostsChunkInChannel(state, channelId));

/** The run of posts that the reader of a channel is in; it opens at `focusedPostId`, with 0 at the newest posts. */
export function useChannelPosts(channelId: Id, focusedPostId: number, onRefused?: () => void) {
  const dispatch = useDispatch();
  const [reading, setReading] = useState<Reading>({
    postId: focusedPostId,
    isSought: focusedPostId > 0,
    isLeaving: false,
    start: { key: 0, postId: focusedPostId },
  });
  const latestRun = useSelector((state) => getRun(state, channelId, reading));
  const run = reading.isLeaving ? reading.run : latestRun;
  if (run !== reading.run) {
    const start = isContinued(reading.run, run)
      ? reading.start
      : { key: reading.start.key + 1, postId: reading.postId };
    setReading({ ...reading, run, start });
  }

  const [isLoaded, setLoaded] = useState(false);
  const [hasFailed, setFailed] = useState(false);
  const newest = useLoader(async () => {
    if (reading.isSought) {
      const { error } = await dispatch(getPostsNearby(channelId, reading.postId, PAGE_SIZE, PAGE_SIZE));
      // Without an answer the post may still be found; refused, the newest ones take its place.
      const isUnanswered = !!error && !error.status_code;
      setFailed(isUnanswered);
      if (isUnanswered) return false;
      setReading((now) => ({ ...now, isSought: false }));
    }
    const result = await dispatch(getPostsBefore(channelId, 0, PAGE_SIZE));
    setFailed(!!result.error);
    setLoaded(!result.error);
    if (result.error && isPermanentError(result.error)) onRefused?.();
    return hasFinalResult(result);
  });

  const lastPostId = useSelector((state) => getPostSummaryById(state, channelId)?.last_post?.id ?? 0);
  const knownId = useSelector((state) => getRecentPostsChunkInChannel(state, channelId)?.newest ?? 0);
  // Another screen may empty the channel, and events bring no posts but only tell of them.
  const isStale = !isLoaded || !run || lastPostId > knownId;
  useEffect(() => {
    if (isStale) newest.start();
  }, [newest, isStale, lastPostId]);

  return {
    run,
    start: reading.start,
    isLeaving: reading.isLeaving,
    hasFailed,
    retry() {
      setFailed(false);
      newest.start();
      newest.retryNow();
    },
    /** The reader has come to another post of the run, in the list that began with `listKey`. */
    moveTo(listKey: number, postId: number) {
      setReading((now) => {
        // One post is enough to find the run again: it grows, but never falls apart.
        const isNews = listKey === now.start.key && !now.postId !== !postId;
        return isNews ? { ...now, postId } : now;
      });
    },
    /** Shows the run around a post that was not loaded, or with 0 the newest. */
    async leaveFor(postId: number) {
      if (postId) {
        setReading((now) => ({ ...now, isLeaving: true }));
        const { error } = await dispatch(getPostsNearby(channelId, postId, PAGE_SIZE, PAGE_SIZE));
        if (error) {
          setReading((now) => ({ ...now, isLeaving: false }));
          return void showOperateResult(false, "加载失败");
        }
      }
      const start = { key: reading.start.key + 1, postId };
      setReading((now) => ({ ...now, postId, isLeaving: false, start }));
    },
  };
}
