import { useEffect, useEffectEvent, useMemo, useRef, useState } from "react";
import { StyleSheet } from "react-native";

import type { SimplePostSummary } from "@/actions/messaging/postReading";
import { afterPaint } from "@/common/afterPaint";
import { useScreenEvent } from "@/navigation/useScreenEvent";
import { LegendList, type LegendListRef, type LegendListRenderItemProps } from "@/platform/list";
import type { Id } from "@/records/common";
import { getPostIds, type ListEntry } from "@/store/posts/listEntries";
import type { PostBlock } from "@/store/posts/types";

import { PostRow } from "./PostRow";
import { getReadingPostId, getSeenIds, type InView } from "./reading";
import { UnreadIndicators } from "./UnreadIndicators";
import { usePreloadedPages } from "./usePreloadedPages";
import { KeepInPlace } from "../posts/keepInPlace";
import { PostSystemCombine } from "../posts/PostSystemCombine";

interface Props {
  /** The height of the list, in points. */
  height: number;
  channelId: Id;
  componentId: string;
  block: PostBlock;
  /** The entries of the block, oldest first. */
  rows: ListEntry[];
  /** The post at which the list opens, or 0 for the newest end. */
  startPostId: number;
  summary: SimplePostSummary | undefined;
  /** Called with the posts in view. */
  onView: (postIds: number[]) => void;
  /** Called with a post that identifies the block, or with 0 while the user stays at the newest posts. */
  onMove: (postId: number) => void;
  /** Called to open the list at a post outside the block, or with 0 at the newest posts. */
  onOpenAt: (postId: number) => void;
  isOpeningOther: boolean;
  multiSelect: boolean;
  multiSelectPostIds: ReadonlySet<number>;
}

/** Shows the posts of a block, the newest at the bottom. `startPostId` only has an effect when the list is mounted. */
export function ChannelPostList(props: Props) {
  const { height, channelId, componentId, block, rows, startPostId, summary } = props;
  const { onView, onMove, onOpenAt, isOpeningOther, multiSelect, multiSelectPostIds } = props;
  const list = useRef<LegendListRef>(null);
  const [unfolded, setUnfolded] = useState<ReadonlySet<number>>(new Set());
  // Rows that are added while the list scrolls to its start position would make it miss that position.
  const [firstRows] = useState(rows);
  const [isReady, setReady] = useState(false);
  const shownRows = isReady ? rows : firstRows;

  const pages = usePreloadedPages(channelId, block, list);

  // When newer posts are loaded below an older block, the list must not scroll past them to the end.
  const [wasRecent, setWasRecent] = useState(block.recent);
  useEffect(() => afterPaint(() => setWasRecent(block.recent)), [block.recent]);
  const isFollowing = block.recent && wasRecent;

  // Scrolling re-renders at most the unread indicators, never the list.
  const showIndicators = useRef<(view: InView) => void>(null);
  const lastView = useRef(INITIAL_VIEW);
  const handleViewChange = (inView?: ListEntry[]) => {
    if (!list.current) return;
    const previous = lastView.current;
    const { isWithinMaintainScrollAtEndThreshold: isAtEnd, distanceFromEnd } = list.current.getState();
    const isAtLast = distanceFromEnd < 1;
    if (!inView && isAtEnd === previous.isAtEnd && isAtLast === previous.isAtLast) return;
    lastView.current = { inView: inView ?? previous.inView, isAtEnd, isAtLast };
    const view = { postIds: getSeenIds(shownRows, lastView.current.inView, isAtLast), isAtEnd };
    showIndicators.current?.(view);
    onView(view.postIds);
    const readingPostId = getReadingPostId(block, view);
    if (readingPostId !== undefined) onMove(readingPostId);
  };
  const updateView = useEffectEvent(() => {
    const { inView, isAtEnd } = lastView.current;
    if (!inView.length) return;
    // A new row without height does not trigger `onViewableItemsChanged`.
    handleViewChange(inView);
    // The list loses its position at the end when many tall rows change at once, such as images that were just sent.
    if (isAtEnd && isFollowing) afterPaint(() => void list.current?.scrollToEnd(WITHOUT_ANIMATION));
  });
  useEffect(() => updateView(), [shownRows]);

  const scrollToPost = (postId: number) => {
    const row = findRow(shownRows, postId);
    if (row < 0) onOpenAt(postId);
    else void list.current?.scrollToIndex({ index: row, ...AT_TOP, animated: false });
  };
  // While other posts are being opened, `onOpenAt(0)` is needed to cancel that.
  const hasNewest = block.recent && !isOpeningOther;
  const scrollToNewest = () => {
    if (!hasNewest) return onOpenAt(0);
    // Rows that were never rendered have no measured sizes, so a long animated scroll through them would not be smooth.
    const { distanceFromEnd, scrollLength } = list.current!.getState();
    void list.current!.scrollToEnd({ animated: distanceFromEnd < 2 * scrollLength });
  };
  useScreenEvent(componentId, "scroll-to-bottom", (isForced) => {
    // Scrolls after the next paint, because the post that the user has just sent must be in the list first.
    // Not animated, because older posts that are loaded above during the animation would move the view.
    if (isForced || lastView.current.isAtEnd) {
      afterPaint(() => (hasNewest ? void list.current?.scrollToEnd({ animated: false }) : onOpenAt(0)));
    }
  });

  const [keepInPlace] = useState(
    () => (postId: number) => void list.current?.anchorVisibleContent({ key: String(postId) }),
  );
  const rowState = useMemo<RowState>(
    () => ({
      channelId,
      multiSelect,
      multiSelectPostIds,
      unfolded,
      toggle(postIds) {
        const [newestId] = postIds as [number];
        keepInPlace(newestId);
        setUnfolded((ids) =>
          isUnfolded(ids, postIds)
            ? new Set([...ids].filter((id) => !postIds.includes(id)))
            : new Set(ids).add(newestId),
        );
      },
    }),
    [channelId, multiSelect, multiSelectPostIds, unfolded, keepInPlace],
  );
  const startRow = startPostId ? findRow(firstRows, startPostId) : -1;

  return (
    <KeepInPlace value={keepInPlace}>
      <LegendList
        ref={list}
        style={styles.fill}
        // On Android, this leaves the keyboard open, so that the user can look up older messages while writing.
        keyboardDismissMode="interactive"
        keyboardShouldPersistTaps="handled"
        data={shownRows}
        extraData={rowState}
        keyExtractor={getKey}
        renderItem={renderRow}
        estimatedItemSize={70}
        drawDistance={500}
        {...(startRow >= 0
          ? { initialScrollIndex: { index: startRow, ...AT_TOP } }
          : { initialScrollAtEnd: true })}
        maintainVisibleContentPosition={MAINTAIN_POSITION}
        maintainScrollAtEnd={isFollowing ? WITHOUT_ANIMATION : undefined}
        maintainScrollAtEndThreshold={FOLLOW_WITHIN / height}
        onReady={() => {
          afterPaint(() => setReady(true));
          pages.onReady();
        }}
        onScroll={() => {
          pages.onScroll();
          handleViewChange();
        }}
        viewabilityConfig={IN_VIEW}
        onViewableItemsChanged={({ viewableItems }) =>
          handleViewChange(viewableItems.map(({ item }) => item))
        }
      />
      <UnreadIndicators
        ref={showIndicators}
        block={block}
        summary={summary}
        isOpeningOther={isOpeningOther}
        onUp={scrollToPost}
        onDown={scrollToNewest}
      />
    </KeepInPlace>
  );
}

/** The distance from the newest end within which the list follows new posts, in points. */
const FOLLOW_WITHIN = 60;
/** The position of a post after a jump: at the top, below the indicator that leads to older unread posts. */
const AT_TOP = { viewPosition: 0, viewOffset: 64 };
const INITIAL_VIEW = { inView: [] as ListEntry[], isAtEnd: true, isAtLast: true };
const WITHOUT_ANIMATION = { animated: false };
const MAINTAIN_POSITION = { data: true, size: true };
const IN_VIEW = { viewAreaCoveragePercentThreshold: 10 };

/** The state that all rows share. */
interface RowState {
  channelId: Id;
  multiSelect: boolean;
  multiSelectPostIds: ReadonlySet<number>;
  /** One post of each unfolded group. One is enough to identify a group, which may grow at both ends. */
  unfolded: ReadonlySet<number>;
  toggle: (postIds: readonly number[]) => void;
}

const isUnfolded = (unfolded: ReadonlySet<number>, postIds: readonly number[]) =>
  postIds.some((id) => unfolded.has(id));

/** Returns the index of the row with the post, or -1. */
const findRow = (rows: ListEntry[], postId: number) =>
  rows.findIndex(
    (entry) => entry === postId || (typeof entry === "string" && getPostIds(entry).includes(postId)),
  );

/** Returns the id of the newest post as the key, so that a group keeps its key when older posts join it. */
const getKey = (entry: ListEntry) => String(getPostIds(entry)[0]);

function renderRow({ item, extraData }: LegendListRenderItemProps<ListEntry>) {
  const { channelId, multiSelect, multiSelectPostIds, unfolded, toggle } = extraData as RowState;
  if (typeof item === "number") {
    const selected = multiSelectPostIds.has(item);
    return <PostRow {...{ channelId, multiSelect, selected }} postId={item} />;
  }
  const postIds = getPostIds(item);
  return (
    <PostSystemCombine
      channelId={channelId}
      postIds={postIds}
      open={isUnfolded(unfolded, postIds)}
      onToggle={() => toggle(postIds)}
    />
  );
}

const styles = StyleSheet.create({ fill: { flex: 1 } });
