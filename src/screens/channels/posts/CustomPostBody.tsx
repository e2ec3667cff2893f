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
  /** Whether it stands on the right, in the colour of the user's own posts. */
  onRight: boolean;
  /** Nothing in the body may be wider. */
  maxWidth: number;
  /** In search results: the characters to highlight. */
  terms?: ReadonlySet<string>;
}

/** What draws the content of a post, by its type. */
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
  // A lost or deleted file leaves its name behind.
  if (type === Types.CustomFile && (!file || file.status === "Deleted")) return TextBody;
  const isLostReport = type === Types.CustomReport && !Object.keys(props).length;
  const known = isLostReport ? undefined : postBodies[type];
  if (known) return known;
  // Nobody but the assistant may speak as the assistant, and whose words a bundle holds is only claimed.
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
  /** The post is part of a bundle or a search: the user's own stand on the left too, and none has its flag. */
  isQuoted?: boolean;
  multiSelect?: boolean;
  terms?: PostBodyProps["terms"];
}

/** What somebody posted, as its type wants it, with the marks of a flagged, pending or failed post. */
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
