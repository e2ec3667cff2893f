import { useEffect, useRef, useState } from "react";
import { Pressable, StyleSheet, View } from "react-native";

import { deletePendingPosts, retryGroupPosts, sendGroupPosts } from "@/actions/messaging/sendQueue";
import { Status } from "@/constants/posts";
import { Colors, ElementColors } from "@/constants/theme";
import { hasExhaustedRetries } from "@/domain/posts";
import { announce } from "@/platform/announce";
import { useDispatch } from "@/store/hooks";
import type { StoredPost } from "@/store/posts/types";
import { alertUnsavedText } from "@/ui/kit/dialogs/copyAndShowResult";
import { IconFont } from "@/ui/kit/icons/IconFont";
import { Loading } from "@/ui/kit/pages/Loading";

/** The mark beside a post that is being sent, or that could not be sent. */
export function PostSendMark({ post }: { post: StoredPost }) {
  const { id, status } = post;
  const dispatch = useDispatch();
  const lastStatus = useRef(status);
  useEffect(() => {
    if (status === Status.SEND_FAIL && lastStatus.current === Status.INIT) announce("发送失败");
    lastStatus.current = status;
  }, [status]);
  if (status === Status.INIT) return <Sending />;
  if (status !== Status.SEND_FAIL) return null;

  const isExhausted = hasExhaustedRetries(post);
  const resend = () => {
    dispatch(retryGroupPosts());
    void dispatch(sendGroupPosts());
  };
  const remove = () => {
    dispatch(deletePendingPosts(id));
    // The text of a post with a file is only the file's name.
    if (!post.file && post.message) alertUnsavedText("消息未能发送", post.message);
  };
  return (
    <Pressable
      accessibilityRole="button"
      accessibilityLabel={isExhausted ? "删除" : "重新发送"}
      hitSlop={10}
      onPress={isExhausted ? remove : resend}
      style={[styles.place, styles.failed]}
    >
      <IconFont
        name={isExhausted ? "Search_deletion" : "tishi-shi"}
        size={18}
        color={ElementColors.removal}
      />
    </Pressable>
  );
}

/** Shows a spinner after a delay, because most posts are sent so quickly that it would only flicker. */
function Sending() {
  const [isSlow, setSlow] = useState(false);
  useEffect(() => {
    const timer = setTimeout(() => setSlow(true), 300);
    return () => clearTimeout(timer);
  }, []);
  return (
    <View style={[styles.place, styles.sending]}>
      {isSlow && <Loading size="small" color={Colors.text} />}
    </View>
  );
}

const styles = StyleSheet.create({
  // Aligned with the last line, because the top of a long message may be out of view.
  place: { alignSelf: "flex-end", height: 50, justifyContent: "center" },
  sending: { width: 24, marginRight: 4 },
  failed: { width: 22 },
});
