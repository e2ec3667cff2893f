import { memo } from "react";
import { Pressable, StyleSheet } from "react-native";

import { cancelFlaggedPost } from "@/actions/messaging/postChanges";
import { CachedImage } from "@/platform/image";
import type { Id } from "@/records/common";
import { useDispatch } from "@/store/hooks";
import type { StoredPost } from "@/store/posts/types";
import { useGuardedPress } from "@/ui/kit/buttons/useGuardedPress";

import flagged from "@assets/pictures/flagged.png";

interface Props {
  channelId: Id;
  post: StoredPost;
  postOwner: boolean;
}

/** The flag on the outer corner of an important post. A press removes the flag. */
export const PostFlaggedMarker = memo(function PostFlaggedMarker({ channelId, post, postOwner }: Props) {
  const dispatch = useDispatch();
  const unflag = useGuardedPress(() => dispatch(cancelFlaggedPost(channelId, post.id)));
  if (!post.flagged) return null;
  return (
    <Pressable
      accessibilityRole="button"
      accessibilityLabel="取消重要"
      hitSlop={10}
      onPress={unflag}
      style={({ pressed }) => [
        styles.corner,
        postOwner ? styles.left : styles.right,
        pressed && styles.pressed,
      ]}
    >
      <CachedImage source={flagged} style={styles.picture} />
    </Pressable>
  );
});

const styles = StyleSheet.create({
  corner: { position: "absolute", top: -8, zIndex: 1 },
  left: { left: -8 },
  right: { right: -8 },
  pressed: { opacity: 0.75 },
  picture: { width: 20, height: 20 },
});
