import { memo } from "react";

import type { Id } from "@/records/common";
import { useSelector } from "@/store/hooks";
import { getPost } from "@/store/posts/selectors";
import { getStaffByUserId } from "@/store/staffs/selectors";
import { RowBoundary } from "@/ui/kit/rows/RowBoundary";

import { PostItem } from "../posts/PostItem";

interface Props {
  channelId: Id;
  postId: number;
  multiSelect: boolean;
  selected: boolean;
}

/** A post in the message list. When the post or its author changes, only this row re-renders, not the list. */
export const PostRow = memo(function PostRow({ channelId, postId, multiSelect, selected }: Props) {
  const post = useSelector((state) => getPost(state, postId));
  const staff = useSelector((state) => post && getStaffByUserId(state, post.user_id));
  if (!post) return null;
  return (
    <RowBoundary record={post}>
      <PostItem
        channelId={channelId}
        post={post}
        staff={staff}
        selfNameVisible={false}
        multiSelect={multiSelect}
        selected={selected}
      />
    </RowBoundary>
  );
});
