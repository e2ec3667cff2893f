import { memo } from "react";
import { Pressable, StyleSheet } from "react-native";

import { ElementColors } from "@/constants/theme";
import { Text } from "@/platform/text";
import type { Id } from "@/records/common";
import { useSelector } from "@/store/hooks";
import { getPost } from "@/store/posts/selectors";
import { IconFont } from "@/ui/kit/icons/IconFont";
import { RowBoundary } from "@/ui/kit/rows/RowBoundary";

import { SystemPostView } from "./SystemPostView";

interface Props {
  channelId: Id;
  /** Newest first. */
  postIds: readonly number[];
  open: boolean;
  onToggle: () => void;
}

const toggleColor = ElementColors.combinedPosts;

/** A group of system posts that the user has read. When folded, only the newest of them is shown. */
export const PostSystemCombine = memo(function PostSystemCombine({
  channelId,
  postIds,
  open,
  onToggle,
}: Props) {
  const someLoaded = useSelector((state) => postIds.some((id) => getPost(state, id)));
  if (!someLoaded) return null;
  return (
    <>
      <Pressable
        accessibilityRole="button"
        aria-expanded={open}
        hitSlop={8}
        onPress={onToggle}
        style={styles.toggle}
      >
        <Text style={styles.text}>{open ? "收起" : "展开"}</Text>
        <IconFont name={open ? "down" : "up"} size={14} color={toggleColor} />
      </Pressable>
      {(open ? [...postIds].reverse() : postIds.slice(0, 1)).map((id) => (
        <StoredSystemPost key={id} channelId={channelId} postId={id} />
      ))}
    </>
  );
});

function StoredSystemPost({ channelId, postId }: { channelId: Id; postId: number }) {
  const post = useSelector((state) => getPost(state, postId));
  return (
    post && (
      <RowBoundary record={post}>
        <SystemPostView channelId={channelId} post={post} />
      </RowBoundary>
    )
  );
}

const styles = StyleSheet.create({
  toggle: { flexDirection: "row", alignItems: "center", justifyContent: "center", gap: 2 },
  text: { fontSize: 14, color: toggleColor },
});
