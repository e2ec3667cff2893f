import { readPosts } from "@/actions/messaging/postReading";
import type { Id } from "@/records/common";
import { useDispatch, useStore } from "@/store/hooks";
import { getPost } from "@/store/posts/selectors";
import { useReadMarks } from "@/ui/lists/useReadMarks";

/** Reports the unread posts among those in view. `isSeen`: the user looks at the list. */
export function useReadReports(channelId: Id, isSeen: boolean) {
  const dispatch = useDispatch();
  const store = useStore();
  return useReadMarks({
    isSeen,
    isUnread: (id) => {
      const post = getPost(store.getState(), id);
      return !!post && !post.read;
    },
    send: (ids) => dispatch(readPosts(channelId, ids)),
  });
}
