import { memo, type ComponentType } from "react";
import { StyleSheet, View } from "react-native";

import { DefaultUserId } from "@/constants/general";
import { Types } from "@/constants/posts";
import { useScreenSize } from "@/navigation/column";
import type { Id } from "@/records/common";
import type { StaffView } from "@/records/organisation";
import type { StoredPost } from "@/store/posts/types";
import { RowBoundary } from "@/ui/kit/rows/RowBoundary";

import { AssistantBody } from "./cards/AssistantBody";
import { CombineCard } from "./cards/CombineCard";
import { NoticeBody, SendingBody } from "./cards/NoticeBody";
import { PromotionBody } from "./cards/PromotionBody";
import { ReportCard } from "./cards/ReportCard";
import { FileBody } from "./FileBody";
import { OldVersionBody } from "./OldVersionBody";
import { PostFlaggedMarker } from "./PostFlaggedMarker";
import { PostPressTarget } from "./PostPressTarget";
import { PostSendMark } from "./PostSendMark";
import { TextBody } from "./TextBody";

export interface PostBodyProps {
  post: StoredPost;
  /** Whether the post is on the right, in the color of the user's own posts. */
  onRight: boolean;
  /** The maximum width of everything in the body. */
  maxWidth: number;
  /** The characters to highlight. Set only in search results. */
  terms?: ReadonlySet<string>;
}

/** The components that render the content of a post, by post type. */
const postBodies: Record<string, ComponentType<PostBodyProps> | undefined> = {
  [Types.CustomGeneric]: TextBody,
  [Types.CustomPrivate]: TextBody,
  [Types.CustomNotice]: NoticeBody,
  [Types.CustomNoticeSending]: SendingBody,
  [Types.CustomCombine]: CombineCard,
  [Types.CustomReport]: ReportCard,
  [Types.CustomFile]: FileBody,
};

function getBody({ type, user_id, file, props }: StoredPost, isQuoted: boolean) {
  // Only the name remains of a lost or deleted file.
  if (type === Types.CustomFile && (!file || file.status === "Deleted")) return TextBody;
  const isLostReport = type === Types.CustomReport && !Object.keys(props).length;
  const known = isLostReport ? undefined : postBodies[type];
  if (known) return known;
  // Only the assistant may send the remaining types, and the author of a post in a bundle is not verified.
  if (user_id !== DefaultUserId || isQuoted) return OldVersionBody;
  return type === Types.CustomPromotion ? PromotionBody : AssistantBody;
}

interface Props {
  channelId: Id;
  post: StoredPost;
  /** The author. */
  staff?: StaffView;
  /** Whether the user wrote the post. */
  postOwner: boolean;
  /** Whether the post is shown in a bundle or in search results, where all posts are on the left and have no flags. */
  isQuoted?: boolean;
  multiSelect?: boolean;
  terms?: PostBodyProps["terms"];
}

/** Shows the content of a post according to its type, with marks for flagged, pending and failed posts. */
export const CustomPostBody = memo(function CustomPostBody({
  channelId,
  post,
  staff,
  postOwner,
  isQuoted = false,
  multiSelect = false,
  terms,
}: Props) {
  const { width } = useScreenSize();
  const maxWidth = 0.84 * (width - 76 - (multiSelect ? 24 : 0));
  const onRight = !isQuoted && postOwner;
  const content = { post, onRight, maxWidth, terms };
  const Body = getBody(post, isQuoted);
  return (
    <View style={[styles.row, onRight && styles.right]}>
      {!isQuoted && <PostFlaggedMarker channelId={channelId} post={post} postOwner={postOwner} />}
      {postOwner && <PostSendMark post={post} />}
      <View style={{ maxWidth }}>
        <RowBoundary record={post} fallback={<OldVersionBody {...content} />}>
          <PostPressTarget
            post={post}
            staff={staff}
            channelId={channelId}
            isQuoted={isQuoted}
            disabled={multiSelect || !!terms}
          >
            <Body {...content} />
          </PostPressTarget>
        </RowBoundary>
      </View>
    </View>
  );
});

const styles = StyleSheet.create({
  row: { flexDirection: "row", alignSelf: "flex-start" },
  right: { alignSelf: "flex-end" },
});
