import { memo } from "react";
import { StyleSheet, View } from "react-native";

import { AppEventBus } from "@/common/appEventBus";
import { getPostTime } from "@/common/dates";
import { type PostInputContent } from "@/constants/channelEvents";
import { ElementColors, Type } from "@/constants/theme";
import { getSingleName } from "@/domain/staffNames";
import { Text } from "@/platform/text";
import type { StaffView } from "@/records/organisation";
import type { StoredPost } from "@/store/posts/types";
import { useToday } from "@/ui/lists/useToday";

interface Props {
  post: StoredPost;
  /** The author. */
  staff?: StaffView;
  nameVisible: boolean;
}

/** The line above a message. A press on the name mentions its author in the post input. */
export const PostHeader = memo(function PostHeader({ post, staff, nameVisible }: Props) {
  useToday();
  const mention = () => {
    if (!staff) return;
    const content: PostInputContent = { kind: "mention", userId: staff.user_id };
    AppEventBus.emit("POST_INPUT_CONTENT", content);
  };
  return (
    <View style={styles.line}>
      {nameVisible && (
        <Text numberOfLines={1} style={styles.name} onPress={mention}>
          {getSingleName(staff)}
        </Text>
      )}
      <Text numberOfLines={1} style={styles.time}>
        {getPostTime(post.create_at || Date.now())}
      </Text>
    </View>
  );
});

const styles = StyleSheet.create({
  line: { maxWidth: "100%", marginBottom: 3, flexDirection: "row" },
  name: { ...Type.small, flexShrink: 1, lineHeight: 16 },
  time: { flexShrink: 0, marginLeft: 5, fontSize: 12, lineHeight: 16, color: ElementColors.postNote },
});
