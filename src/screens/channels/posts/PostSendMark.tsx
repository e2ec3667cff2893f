import { useEffect, useRef, useState } from "react";
import { Pressable, StyleSheet, View } from "react-native";

import { deletePendingPosts, retryGroupPosts, sendGroupPosts } from "@/actions/messaging/sendQueue";
import { Status } from "@/constants/posts";
import { Colors, Marks } from "@/constants/theme";
import { hasExhaustedRetries } from "@/domain/posts";
import { announce } from "@/platform/announce";
import { useDispatch } from "@/store/hooks";
import type { StoredPost } from "@/store/posts/types";
import { alertUnsavedText } from "@/ui/kit/dialogs/copyAndShowResult";
import { IconFont } from "@/ui/kit/icons/IconFont";
import { Loading } from "@/ui/kit/pages/Loading";

/** Beside a post that is on its way, or that did not go out. */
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

  const hopeless = hasExhaustedRetries(post);
  const resend = () => {
    dispatch(retryGroupPosts());
    void dispatch(sendGroupPosts());
  };
  const remove = () => {
    dispatch(deletePendingPosts(id));
    // The text of a file is its name.
    if (!post.file && post.message) alertUnsavedText("消息未能发送", post.message);
  };
  return (
    <Pressable
      accessibilityRole="button"
      accessibilityLabel={hopeless ? "删除" : "重新发送"}
      hitSlop={10}
      onPress={hopeless ? remove : resend}
      style={[styles.place, styles.failed]}
    >
      <IconFont name={hopeless ? "Search_deletion" : "tishi-shi"} size={18} color={Marks.removal} />
    </Pressable>
  );
}

/** Most posts are out in a moment: a spinner for each of them would only flicker. */
function Sending() {
  const [late, setLate] = useState(false);
  useEffect(() => {
    const timer = setTimeout(() => setLate(true), 300);
    return () => clearTimeout(timer);
  }, []);
  return (
    <View style={[styles.place, styles.sending]}>{late && <Loading size="small" color={Colors.text} />}</View>
  );
}

const styles = StyleSheet.create({
  // Beside the last line: the upper end of a long message is out of sight.
  place: { alignSelf: "flex-end", height: 50, justifyContent: "center" },
  sending: { width: 24, marginRight: 4 },
  failed: { width: 22 },
});
