import { useEffect } from "react";
import { FlatList, Pressable, StyleSheet, View } from "react-native";
import { shallowEqual } from "react-redux";

import { selectFocusedPost } from "@/actions/messaging/pendingPosts";
import { loadFlaggedPosts } from "@/actions/messaging/postPages";
import { getPostTime } from "@/common/dates";
import { Types } from "@/constants/posts";
import { Colors, ElementColors, Type } from "@/constants/theme";
import { getSingleName } from "@/domain/staffNames";
import { goToScreenChannel } from "@/navigation/helpers";
import type { ScreenProps } from "@/navigation/nav";
import { Text } from "@/platform/text";
import type { Id } from "@/records/common";
import type { FileInfo } from "@/records/messaging";
import { useDispatch, useSelector } from "@/store/hooks";
import { getFlaggedIdsInChannel, getPost } from "@/store/posts/selectors";
import { getStaffByUserId } from "@/store/staffs/selectors";
import { useGuardedPress } from "@/ui/kit/buttons/useGuardedPress";
import { LoadState } from "@/ui/kit/pages/LoadState";
import { Page } from "@/ui/kit/pages/Page";
import { useLoad } from "@/ui/kit/pages/useLoad";
import { RowBoundary } from "@/ui/kit/rows/RowBoundary";
import { useToday } from "@/ui/lists/useToday";

import { FileRow } from "./media/FileRow";
import { FlaggedPreview } from "./posts/FlaggedPreview";

/** The important messages of a channel, the newest first. */
export default function ChannelDetailFlagged({ channelId }: ScreenProps<{ channelId: Id }>) {
  const dispatch = useDispatch();
  const flaggedIds = useSelector((state) => getFlaggedIdsInChannel(state, channelId));
  const postIds = useSelector((state) => flaggedIds?.filter((id) => getPost(state, id)), shallowEqual);
  const load = useLoad(() => dispatch(loadFlaggedPosts(channelId)));
  const { loader } = load;
  useEffect(() => loader.start(), [loader, flaggedIds, postIds]);
  return (
    <Page title="重要信息">
      {postIds?.length || load.status === "loaded" ? (
        <FlatList
          data={postIds}
          keyExtractor={String}
          renderItem={({ item }) => <FlaggedPost channelId={channelId} postId={item} />}
          ListEmptyComponent={<Text style={styles.empty}>暂无重要信息</Text>}
          style={styles.list}
        />
      ) : (
        <LoadState load={load} />
      )}
    </Page>
  );
}

function FlaggedPost({ channelId, postId }: { channelId: Id; postId: number }) {
  useToday();
  const dispatch = useDispatch();
  const post = useSelector((state) => getPost(state, postId));
  const author = useSelector((state) => post && getSingleName(getStaffByUserId(state, post.user_id)));
  const open = useGuardedPress(() => {
    dispatch(selectFocusedPost(postId));
    goToScreenChannel({ channelId, channelNavBarRightButtonHiding: true });
  });
  if (!post) return null;
  const { type, file } = post;
  const isDocument = type === Types.CustomFile && !file?.graphical && file?.status !== "Deleted";
  const document = isDocument ? file : undefined;
  return (
    <RowBoundary record={post}>
      {document && <FileRow item={document as FileInfo} extraFileStyle={styles.document} />}
      <Pressable
        accessibilityRole="button"
        onPress={open}
        style={({ pressed }) => [styles.row, document && styles.below, pressed && styles.pressed]}
      >
        {!document && <FlaggedPreview post={post} />}
        <View style={styles.origin}>
          <Text numberOfLines={1} style={[styles.note, styles.author]}>
            {author}
          </Text>
          <Text style={styles.note}>{getPostTime(post.create_at)}</Text>
        </View>
      </Pressable>
    </RowBoundary>
  );
}

const styles = StyleSheet.create({
  list: { marginTop: 8 },
  empty: { marginTop: 32, textAlign: "center", fontSize: 17, fontWeight: "bold", color: Colors.inactive },
  row: { padding: 16, gap: 10, borderBottomWidth: 1, borderBottomColor: ElementColors.rowLine },
  document: { padding: 10, borderRadius: 8, backgroundColor: Colors.panel },
  // The file row above has its own padding.
  below: { paddingTop: 0 },
  pressed: { backgroundColor: Colors.pressed },
  origin: { flexDirection: "row", justifyContent: "space-between", gap: 12 },
  author: { flexShrink: 1 },
  note: { ...Type.note, fontSize: 13, lineHeight: 20, color: Colors.hint },
});
