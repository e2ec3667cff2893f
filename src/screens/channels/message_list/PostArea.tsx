import { useState } from "react";
import { Pressable, StyleSheet, View } from "react-native";

import { getSimplePostSummary } from "@/actions/messaging/postReading";
import type { Id } from "@/records/common";
import { getPostSummaryById } from "@/store/channels/selectors";
import { useSelector } from "@/store/hooks";
import { makeGetListEntries } from "@/store/posts/listEntries";
import { getAllPosts } from "@/store/posts/selectors";
import { LoadFailed } from "@/ui/kit/pages/LoadFailed";
import { CenteredLoading } from "@/ui/kit/pages/Loading";
import { useIsSeen } from "@/ui/lists/useIsSeen";

import { ChannelPostList } from "./ChannelPostList";
import { useAnnounceNewPosts } from "./useAnnounceNewPosts";
import { useChannelPosts } from "./useChannelPosts";
import { useMarkPostsRead } from "./useMarkPostsRead";
import { useReaderCountRefresh } from "./useReaderCountRefresh";

interface Props {
  channelId: Id;
  componentId: string;
  /** The post at which the list opens; 0 for the newest. */
  focusedPostId: number;
  /** False while another page of the channel screen is shown. */
  isActive: boolean;
  /** Called when the service does not let the user read the channel. */
  onRefused: () => void;
  /** When set, called for every press on the list, which itself does not react. */
  onCapturedPress?: () => void;
  multiSelect: boolean;
  multiSelectPostIds: ReadonlySet<number>;
}

/** Shows the messages of a channel, or a placeholder until they are loaded. */
export function PostArea(props: Props) {
  const { channelId, componentId, focusedPostId, isActive, onCapturedPress } = props;
  const posts = useChannelPosts(channelId, focusedPostId, props.onRefused);
  const { block } = posts;
  const [getListEntries] = useState(makeGetListEntries);
  const rows = useSelector((state) => block && getListEntries(getAllPosts(state), block.order));
  const summary = useSelector((state) => getPostSummaryById(state, channelId));
  const [height, setHeight] = useState(0);
  const isSeen = useIsSeen(componentId) && isActive;
  const markRead = useMarkPostsRead(channelId, isSeen);
  const refreshReaderCounts = useReaderCountRefresh(channelId);
  useAnnounceNewPosts(block, isSeen);

  return (
    <View
      style={styles.fill}
      // The keyboard and what is above it may leave no room for a while. Without its height, the list would start anew.
      onLayout={({ nativeEvent: { layout } }) => layout.height > 0 && setHeight(layout.height)}
    >
      {block && rows && height ? (
        <ChannelPostList
          key={posts.start.key}
          height={height}
          channelId={channelId}
          componentId={componentId}
          block={block}
          rows={rows}
          startPostId={posts.start.postId}
          summary={getSimplePostSummary(summary)}
          onView={(postIds) => {
            markRead(postIds);
            refreshReaderCounts(postIds);
          }}
          onMove={(postId) => posts.moveTo(posts.start.key, postId)}
          onOpenAt={posts.openAt}
          isOpeningOther={posts.isOpeningOther}
          multiSelect={props.multiSelect}
          multiSelectPostIds={props.multiSelectPostIds}
        />
      ) : posts.hasFailed ? (
        <LoadFailed onRetry={posts.retry} />
      ) : (
        <CenteredLoading />
      )}
      {onCapturedPress && <Pressable onPress={onCapturedPress} style={StyleSheet.absoluteFill} />}
    </View>
  );
}

const styles = StyleSheet.create({ fill: { flex: 1 } });
