import { LegendList, type LegendListRef, type LegendListRenderItemProps } from "@legendapp/list/react-native";
import { useMemo, useRef, useState } from "react";
import { Platform, StyleSheet } from "react-native";

import type { SimplePostSummary } from "@/actions/messaging/posts";
import { afterPaint } from "@/common/afterPaint";
import { ChannelEvents } from "@/constants/channelEvents";
import { useScreenEvent } from "@/navigation/useScreenEvent";
import type { Id } from "@/records/common";
import { getPostIds, type ListEntry } from "@/store/posts/listEntries";
import type { PostBlock } from "@/store/posts/types";

import { PostRow } from "./PostRow";
import { getPlace, type InView } from "./reading";
import { UnreadSigns } from "./UnreadSigns";
import { usePagesAhead } from "./usePagesAhead";
import { useReadReports } from "./useReadReports";
import { KeepInPlace } from "../posts/keepInPlace";
import { PostSystemCombine } from "../posts/PostSystemCombine";

/** Where a list begins: at a post, or with 0 at the newest end. It begins anew with each `key`. */
export interface ListStart {
  key: number;
  postId: number;
}

interface Props {
  /** Of the list, in points. */
  height: number;
  channelId: Id;
  componentId: string;
  run: PostBlock;
  /** The entries of the run, oldest first. */
  rows: ListEntry[];
  start: ListStart;
  summary: SimplePostSummary | undefined;
  /** The user looks at the list. */
  isSeen: boolean;
  /** Told the post by which the run is found again; 0 while the reader stays with the newest posts. */
  onMove: (listKey: number, postId: number) => void;
  /** Leads to a post that is not in the run, or with 0 to the newest ones. */
  onLeave: (postId: number) => void;
  multiSelect: boolean;
  multiSelectPostIds: ReadonlySet<number>;
}

/** The posts of a run, the newest at the bottom. */
export function ChannelPostList(props: Props) {
  const { height, channelId, componentId, run, rows, start, summary, isSeen, onMove, onLeave } = props;
  const { multiSelect, multiSelectPostIds } = props;
  const list = useRef<LegendListRef>(null);
  const [unfolded, setUnfolded] = useState<ReadonlySet<number>>(new Set());
  // Rows that come in while the list looks for its first place would make it miss that place.
  const [begun, setBegun] = useState({ listKey: start.key, rows, isReady: false });
  if (begun.listKey !== start.key) setBegun({ listKey: start.key, rows, isReady: false });
  const shownRows = begun.isReady ? rows : begun.rows;

  const pages = usePagesAhead(channelId, run, list, start.key);
  const reportInView = useReadReports(channelId, isSeen);

  // Moving through the list redraws the signs at most, never the list.
  const showSigns = useRef<(view: InView) => void>(null);
  const seen = useRef({ ...NOTHING, listKey: start.key });
  const look = (postIds?: number[]) => {
    const last = seen.current.listKey === start.key ? seen.current : NOTHING;
    const isAtEnd = !!list.current?.getState().isWithinMaintainScrollAtEndThreshold;
    if (!postIds && isAtEnd === last.isAtEnd) return;
    const view = { postIds: postIds ?? last.postIds, isAtEnd };
    seen.current = { ...view, listKey: start.key };
    showSigns.current?.(view);
    const place = getPlace(run, view);
    if (place !== undefined) onMove(start.key, place);
  };

  const goTo = (postId: number) => {
    const row = findRow(shownRows, postId);
    if (row < 0) onLeave(postId);
    else void list.current?.scrollToIndex({ index: row, ...AT_TOP, animated: false });
  };
  const goToEnd = () => {
    if (!run.recent) return onLeave(0);
    // Rows that were never drawn have no sizes yet: a long way through them would not be smooth.
    const { distanceFromEnd, scrollLength } = list.current!.getState();
    void list.current!.scrollToEnd({ animated: distanceFromEnd < 2 * scrollLength });
  };
  useScreenEvent(componentId, ChannelEvents.SCROLL_TO_BOTTOM, (isForced) => {
    // What the user has just sent must be in the list first.
    // On a smooth way there, older posts that come in above would move the view off.
    if (isForced || seen.current.isAtEnd) {
      afterPaint(() => (run.recent ? void list.current?.scrollToEnd({ animated: false }) : onLeave(0)));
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
      toggle(id) {
        keepInPlace(id);
        setUnfolded((ids) => (ids.has(id) ? without(ids, id) : new Set(ids).add(id)));
      },
    }),
    [channelId, multiSelect, multiSelectPostIds, unfolded, keepInPlace],
  );
  const startRow = start.postId ? findRow(begun.rows, start.postId) : -1;

  return (
    <KeepInPlace value={keepInPlace}>
      <LegendList
        ref={list}
        style={styles.fill}
        {...nativeProps}
        data={shownRows}
        dataKey={start.key}
        extraData={rowState}
        keyExtractor={getKey}
        renderItem={renderRow}
        estimatedItemSize={70}
        drawDistance={500}
        {...(startRow >= 0
          ? { initialScrollIndex: { index: startRow, ...AT_TOP } }
          : { initialScrollAtEnd: true })}
        maintainVisibleContentPosition={KEEP_PLACE}
        maintainScrollAtEnd={FOLLOW}
        maintainScrollAtEndThreshold={FOLLOW_WITHIN / height}
        onReady={() => {
          afterPaint(() => setBegun((now) => (now.listKey === start.key ? { ...now, isReady: true } : now)));
          pages.onReady();
        }}
        onScroll={() => {
          pages.onScroll();
          look();
        }}
        viewabilityConfig={IN_VIEW}
        onViewableItemsChanged={({ viewableItems }) => {
          const postIds = viewableItems.flatMap(({ item }) => getPostIds(item));
          look(postIds);
          reportInView(postIds);
        }}
      />
      <UnreadSigns ref={showSigns} run={run} summary={summary} onUp={goTo} onDown={goToEnd} />
    </KeepInPlace>
  );
}

/** Near enough to the newest end to follow new posts, in points. */
const FOLLOW_WITHIN = 60;
/** Where a jump leaves its post: below the sign that leads further up. */
const AT_TOP = { viewPosition: 0, viewOffset: 64 };
const NOTHING: InView = { postIds: [], isAtEnd: true };
const FOLLOW = { animated: false };
const KEEP_PLACE = { data: true, size: true };
const IN_VIEW = { viewAreaCoveragePercentThreshold: 10 };
const nativeProps = Platform.select({
  web: {},
  default: { keyboardDismissMode: "interactive", keyboardShouldPersistTaps: "handled" } as const,
});

/** What all rows share. */
interface RowState {
  channelId: Id;
  multiSelect: boolean;
  multiSelectPostIds: ReadonlySet<number>;
  /** The newest posts of the groups that show all their lines. */
  unfolded: ReadonlySet<number>;
  toggle: (groupId: number) => void;
}

const without = <T,>(set: ReadonlySet<T>, item: T) => new Set([...set].filter((other) => other !== item));

/** -1 when the post is not among the rows. */
const findRow = (rows: ListEntry[], postId: number) =>
  rows.findIndex(
    (entry) => entry === postId || (typeof entry === "string" && getPostIds(entry).includes(postId)),
  );

/** A group keeps its key while it takes in older posts. */
const getKey = (entry: ListEntry) => String(getPostIds(entry)[0]);

function renderRow({ item, extraData }: LegendListRenderItemProps<ListEntry>) {
  const { channelId, multiSelect, multiSelectPostIds, unfolded, toggle } = extraData as RowState;
  if (typeof item === "number") {
    const selected = multiSelectPostIds.has(item);
    return <PostRow {...{ channelId, multiSelect, selected }} postId={item} />;
  }
  const postIds = getPostIds(item);
  const [groupId] = postIds as [number];
  return (
    <PostSystemCombine
      channelId={channelId}
      postIds={postIds}
      open={unfolded.has(groupId)}
      onToggle={() => toggle(groupId)}
    />
  );
}

const styles = StyleSheet.create({ fill: { flex: 1 } });
