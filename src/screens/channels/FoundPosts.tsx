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
  /** The characters that were looked for; without any, nothing was. */
  terms: ReadonlySet<string>;
  posts: PagesView<Post>;
  /** In place of posts when there are none. */
  none: ReactNode;
}

/** The messages of one channel that a search has found. Each leads to its place in the channel. */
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
      {/* Over all that the message itself would react to. */}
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
