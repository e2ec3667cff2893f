import { memo } from "react";
import { StyleSheet } from "react-native";

import { Colors } from "@/constants/theme";
import { showModal } from "@/navigation/helpers";
import { Text } from "@/platform/text";
import { useSelector } from "@/store/hooks";
import { getUnconfirmedCountBySendingId } from "@/store/notices/selectors";
import type { StoredPost } from "@/store/posts/types";
import { useGuardedPress } from "@/ui/kit/buttons/useGuardedPress";

type Props = { post: StoredPost; sendingId?: undefined } | { sendingId: number; post?: undefined };

/** Below the user's own posts: how many have not read the post yet, or not handled the reminder. */
export const PostReaderLine = memo(function PostReaderLine({ post, sendingId }: Props) {
  const unconfirmed = useSelector((state) =>
    sendingId === undefined ? 0 : getUnconfirmedCountBySendingId(state, sendingId),
  );
  const openReaders = useGuardedPress(() =>
    showModal("ReaderInfo", post ? { postId: post.id } : { sendingId }),
  );

  const verb = post ? "读" : "处理";
  const count = post ? (post.unread_count ?? 0) : unconfirmed;
  // Before the number has come the line only keeps its room.
  if (count === undefined) return <Text style={styles.text}> </Text>;
  if (count <= 0) return <Text style={styles.text}>全部已{verb}</Text>;
  return (
    <Text accessibilityRole="button" style={[styles.text, styles.link]} onPress={openReaders}>
      {count}人未{verb}
    </Text>
  );
});

const styles = StyleSheet.create({
  text: { marginTop: 2, fontSize: 12, lineHeight: 16, color: Colors.inactive },
  link: { color: Colors.link },
});
