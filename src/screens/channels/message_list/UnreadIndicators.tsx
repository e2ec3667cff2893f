import { useImperativeHandle, useState, type Ref } from "react";
import { StyleSheet } from "react-native";

import type { SimplePostSummary } from "@/actions/messaging/postReading";
import { Colors } from "@/constants/theme";
import type { PostBlock } from "@/store/posts/types";
import { Loading } from "@/ui/kit/pages/Loading";

import { NewMessageIndicator } from "./NewMessageIndicator";
import { getUnreadAbove, getOldestId, hasUnreadBelow, type InView } from "./reading";

interface Props {
  /** Receives a function that has to be called with the posts in view. */
  ref: Ref<(view: InView) => void>;
  block: PostBlock;
  summary: SimplePostSummary | undefined;
  /** Whether the unread posts above are being loaded. */
  isOpeningOther: boolean;
  onUp: (postId: number) => void;
  onDown: () => void;
}

/** Floats over the list: buttons to unread posts above and below the view, and a spinner while older posts load. */
export function UnreadIndicators({ ref, block, summary, isOpeningOther, onUp, onDown }: Props) {
  const [view, setView] = useState<InView>();
  useImperativeHandle(ref, () => setView, []);
  if (!view) return null;

  const isAtFirst = view.postIds.includes(getOldestId(block));
  const target = getUnreadAbove(summary, block, view);
  return (
    <>
      {isAtFirst && !block.oldest && (
        <Loading
          size="small"
          style={styles.spinner}
          styleOfContainer={[styles.older, target && styles.below]}
        />
      )}
      {target && (
        <NewMessageIndicator
          positionTop
          upward
          mentioned={target.isMention}
          unreadCount={summary?.unreadCount}
          isBusy={isOpeningOther}
          toIndicator={() => onUp(target.postId)}
        />
      )}
      {hasUnreadBelow(summary, block, view) && (
        <NewMessageIndicator positionTop={false} upward={false} toIndicator={onDown} />
      )}
    </>
  );
}

const styles = StyleSheet.create({
  older: { position: "absolute", top: 8, left: 0, right: 0, pointerEvents: "none" },
  below: { top: 68 },
  spinner: { marginLeft: 0, padding: 6, borderRadius: 16, backgroundColor: Colors.surface },
});
