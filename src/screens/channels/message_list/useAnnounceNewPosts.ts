import { useEffect, useRef } from "react";

import { getSingleName } from "@/domain/staffNames";
import { announce } from "@/platform/announce";
import { useStore } from "@/store/hooks";
import { getPost } from "@/store/posts/selectors";
import type { PostBlock } from "@/store/posts/types";
import { getStaffByUserId } from "@/store/staffs/selectors";
import { getCurrentUserId } from "@/store/users/selectors";

import { getSpokenPreview } from "../postPreview";

/** Announces new posts of other members to screen readers while the user is looking at the newest posts. */
export function useAnnounceNewPosts(block: PostBlock | undefined, isSeen: boolean) {
  const { getState } = useStore();
  const newestId = (block?.recent && block.order.find((id) => id > 0)) || 0;
  const lastId = useRef(newestId);
  useEffect(() => {
    const isNew = lastId.current > 0 && newestId > lastId.current;
    lastId.current = newestId;
    const post = isNew && isSeen && getPost(getState(), newestId);
    if (!post || post.user_id === getCurrentUserId(getState())) return;
    announce(getSpokenPreview(post, getSingleName(getStaffByUserId(getState(), post.user_id)) ?? ""));
  }, [newestId, isSeen, getState]);
}
