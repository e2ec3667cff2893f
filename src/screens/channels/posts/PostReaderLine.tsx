import { memo } from "react";
import { StyleSheet } from "react-native";

import { Colors } from "@/constants/theme";
import { showModal } from "@/navigation/helpers";
import { Text } from "@/platform/text";
import { keepFocusAtDesk } from "@/platform/textEntry";
import { useSelector } from "@/store/hooks";
import { getUnconfirmedCountBySendingId } from "@/store/notices/selectors";
import type { StoredPost } from "@/store/posts/types";
import { useGuardedPress } from "@/ui/kit/buttons/useGuardedPress";

type Props = { post: StoredPost; sendingId?: undefined } | { sendingId: number; post?: undefined };

/** Shows below the user's own posts how many members have not yet read the post or responded to the reminder. */
export const PostReaderLine = memo(function PostReaderLine({ post, sendingId }: Props) {
  const unconfirmed = useSelector((state) =>
    sendingId === undefined ? 0 : getUnconfirmedCountBySendingId(state, sendingId),
  );
  const openReaders = useGuardedPress(() =>
    showModal("ReaderInfo", post ? { postId: post.id } : { sendingId }),
  );

  const verb = post ? "读" : "处理";
  const count = post ? (post.unread_count ?? 0) : unconfirmed;
  // Until the number is loaded, an empty line reserves the space.
  if (count === undefined) return <Text style={styles.text}> </Text>;
  if (count <= 0) return <Text style={styles.text}>全部已{verb}</Text>;
  return (
    <Text
      accessibilityRole="button"
      style={[styles.text, styles.link]}
      onPress={openReaders}
      {...keepFocusAtDesk()}
    >
      {count}人未{verb}
    </Text>
  );
});

const styles = StyleSheet.create({
  text: { marginTop: 2, fontSize: 12, lineHeight: 16, color: Colors.inactive },
  link: { color: Colors.link },
});
