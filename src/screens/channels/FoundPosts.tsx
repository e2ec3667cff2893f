import { memo, type ReactNode } from "react";
import { Pressable, StyleSheet, View } from "react-native";

import { selectFocusedPost } from "@/actions/messaging/pendingPosts";
import { Colors, Type } from "@/constants/theme";
import { goToScreenChannel } from "@/navigation/helpers";
import type { ScreenProps } from "@/navigation/nav";
import { Text } from "@/platform/text";
import type { Id } from "@/records/common";
import type { Channel, Post } from "@/records/messaging";
import { useDispatch, useSelector } from "@/store/hooks";
import { getStaffById } from "@/store/staffs/selectors";
import { useGuardedPress } from "@/ui/kit/buttons/useGuardedPress";
import { PagedList, type PagesView } from "@/ui/kit/pages/PagedList";

import { PostItem } from "./posts/PostItem";

interface Props {
  channel: Pick<Channel, "id" | "name">;
  /** The characters that were searched for. Empty when there was no search. */
  terms: ReadonlySet<string>;
  posts: PagesView<Post>;
  /** Shown when there are no posts. */
  none: ReactNode;
}

/** The messages that a search has found in one channel. A press opens the channel at the message. */
export default function FoundPosts({ channel, terms, posts, none }: ScreenProps<Props>) {
  return (
    <View style={styles.page}>
      <Text numberOfLines={1} style={styles.title}>{`"${channel.name}"的沟通记录`}</Text>
      {terms.size ? (
        <PagedList
          pages={posts}
          keyExtractor={({ id }) => String(id)}
          renderItem={({ item }) => <FoundPost channelId={channel.id} post={item} terms={terms} />}
          initialNumToRender={15}
          keyboardDismissMode="on-drag"
          keyboardShouldPersistTaps="handled"
          ListEmptyComponent={<>{none}</>}
        />
      ) : (
        none
      )}
    </View>
  );
}

interface FoundPostProps {
  channelId: Id;
  post: Post;
  terms: ReadonlySet<string>;
}

const FoundPost = memo(function FoundPost({ channelId, post, terms }: FoundPostProps) {
  const dispatch = useDispatch();
  const staff = useSelector((state) => getStaffById(state, post.user_id));
  const open = useGuardedPress(() => {
    dispatch(selectFocusedPost(post.id));
    goToScreenChannel({ channelId });
  });
  return (
    <View>
      <PostItem channelId={channelId} post={post} staff={staff} terms={terms} isQuoted />
      {/* Covers the message, so that its own links and buttons do not react. */}
      <Pressable
        accessibilityRole="button"
        accessibilityLabel="在沟通中查看"
        style={({ pressed }) => [StyleSheet.absoluteFill, pressed && styles.pressed]}
        onPress={open}
      />
    </View>
  );
});

const styles = StyleSheet.create({
  page: { flex: 1 },
  title: {
    ...Type.note,
    flexShrink: 0,
    paddingHorizontal: 16,
    paddingVertical: 10,
    backgroundColor: Colors.panel,
  },
  pressed: { backgroundColor: Colors.pressed, opacity: 0.5 },
});
