import { readPosts } from "@/actions/messaging/postReading";
import type { Id } from "@/records/common";
import { useDispatch, useStore } from "@/store/hooks";
import { getPost } from "@/store/posts/selectors";
import { useMarkAsRead } from "@/ui/lists/useMarkAsRead";

/** Reports the unread posts in view as read. `isSeen` tells whether the user is looking at the list. */
export function useMarkPostsRead(channelId: Id, isSeen: boolean) {
  const dispatch = useDispatch();
  const store = useStore();
  return useMarkAsRead({
    isSeen,
    isUnread: (id) => {
      const post = getPost(store.getState(), id);
      return !!post && !post.read;
    },
    send: (ids) => dispatch(readPosts(channelId, ids)),
  });
}
