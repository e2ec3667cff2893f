import { memo } from "react";
import { Pressable, StyleSheet, View } from "react-native";

import { AppEventBus } from "@/common/appEventBus";
import { Status, Types } from "@/constants/posts";
import { Colors } from "@/constants/theme";
import { canMultiSelect, isSystemPost } from "@/domain/posts";
import { getSingleName } from "@/domain/staffNames";
import { keepFocusAtDesk } from "@/platform/textEntry";
import type { Id } from "@/records/common";
import type { StaffView } from "@/records/organisation";
import { isLandscape } from "@/store/device/selectors";
import { useSelector } from "@/store/hooks";
import type { StoredPost } from "@/store/posts/types";
import { getCurrentUserId } from "@/store/users/selectors";
import { paddingHorizontal } from "@/ui/kit/pages/landscapePaddings";
import { StaffIcon } from "@/ui/kit/people/StaffIcon";
import { RadioIcon } from "@/ui/kit/rows/RadioIcon";

import { getSpokenPreview } from "../postPreview";
import { CustomPostBody } from "./CustomPostBody";
import { PostHeader } from "./PostHeader";
import { PostReaderLine } from "./PostReaderLine";
import { SystemPostView } from "./SystemPostView";

interface Props {
  channelId: Id;
  post: StoredPost;
  /** The author. */
  staff?: StaffView;
  /** Whether the user's own posts show the author's name too. */
  selfNameVisible?: boolean;
  /** The characters that were searched for. Set only in search results. */
  terms?: ReadonlySet<string>;
  /** Whether the post is part of a bundle or a search result, shown on the left without its readers and its flag. */
  isQuoted?: boolean;
  /** Whether a press on the row selects the post and does nothing else. */
  multiSelect?: boolean;
  selected?: boolean;
}

/** One post in a list: a line from the system, or a member's message with its author. */
export const PostItem = memo(function PostItem(props: Props) {
  const { channelId, post } = props;
  if (isSystemPost(post) || post.status === Status.RECALL) {
    return <SystemPostView channelId={channelId} post={post} />;
  }
  return <UserPost {...props} />;
});

function UserPost({
  channelId,
  post,
  staff,
  selfNameVisible = true,
  terms,
  isQuoted = false,
  multiSelect = false,
  selected = false,
}: Props) {
  const isOwn = useSelector(getCurrentUserId) === post.user_id;
  const landscape = useSelector(isLandscape);
  const isMirrored = isOwn && !isQuoted;
  const isSelectable = multiSelect && canMultiSelect({ post });
  const sending = post.props.notice_sending as { id: number } | undefined;
  const readerProps =
    post.type === Types.CustomNoticeSending && sending ? { sendingId: sending.id } : { post };

  return (
    <View
      style={[styles.row, multiSelect && styles.picked, terms && styles.found, paddingHorizontal(landscape)]}
    >
      {multiSelect && (
        <View style={styles.mark}>{isSelectable && <RadioIcon size={22} selected={selected} />}</View>
      )}
      <View style={[styles.columns, isMirrored && styles.mirrored]}>
        <View {...keepFocusAtDesk()} style={styles.avatar}>
          {staff && (
            <StaffIcon
              size={36}
              avatar={staff.avatar}
              userId={staff.user_id}
              name={getSingleName(staff)}
              clickable
            />
          )}
        </View>
        <View style={[styles.content, isMirrored && styles.right]}>
          <PostHeader post={post} staff={staff} nameVisible={selfNameVisible || !isOwn} />
          <CustomPostBody
            channelId={channelId}
            post={post}
            staff={staff}
            postOwner={isOwn}
            isQuoted={isQuoted}
            multiSelect={multiSelect}
            terms={terms}
          />
          {!isQuoted &&
            isOwn &&
            (post.status === Status.NORMAL ? (
              <PostReaderLine {...readerProps} />
            ) : (
              <View style={styles.readerRoom} />
            ))}
        </View>
      </View>
      {multiSelect && (
        <Pressable
          accessibilityRole="checkbox"
          accessibilityLabel={getSpokenPreview(post, getSingleName(staff) ?? "")}
          aria-checked={selected}
          aria-disabled={!isSelectable}
          disabled={!isSelectable}
          onPress={() => AppEventBus.emit("POST_MULTI_SELECT_ID", { postId: post.id, selected: !selected })}
          style={styles.cover}
        />
      )}
    </View>
  );
}

const styles = StyleSheet.create({
  row: { flexDirection: "row", marginHorizontal: 12, paddingVertical: 9 },
  picked: { marginLeft: 20 },
  found: { marginLeft: 20, paddingVertical: 10, borderTopWidth: 1, borderTopColor: Colors.line },
  // The fixed width keeps all avatars aligned, even beside posts that cannot be selected.
  mark: { width: 22, marginTop: 8, marginRight: 10 },
  columns: { flex: 1, flexDirection: "row" },
  mirrored: { flexDirection: "row-reverse" },
  avatar: { width: 36 },
  content: { flex: 1, alignItems: "flex-start", marginLeft: 8 },
  right: { alignItems: "flex-end", marginLeft: 0, marginRight: 8 },
  // In browsers, presses would pass through a disabled `Pressable`.
  cover: { ...StyleSheet.absoluteFill, pointerEvents: "auto" },
  // The height of the reader line, so that a message does not move when the line appears after sending.
  readerRoom: { height: 18 },
});
