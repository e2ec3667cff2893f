import { useEffect, useRef, useState } from "react";
import { useStore } from "react-redux";

import { readPosts } from "@/actions/messaging/posts";
import { debounce } from "@/common/debounce";
import type { Id } from "@/records/common";
import { useDispatch } from "@/store/hooks";
import { getPost } from "@/store/posts/selectors";
import type { AppStore } from "@/store/types";
import { useLoader } from "@/ui/kit/pages/useLoader";

import { makeDwell } from "./makeDwell";

/** How long a post must be in view to count as read. */
const DWELL = 300;

/** Reports the unread posts among those in view, each burst in one request. `isSeen`: the user looks at the list. */
export function useReadReports(channelId: Id, isSeen: boolean) {
  const dispatch = useDispatch();
  const store = useStore() as AppStore;
  const inView = useRef<number[]>([]);
  const [waiting] = useState(() => new Set<number>());

  const reporter = useLoader(async () => {
    const ids = [...waiting];
    if (!ids.length) return true;
    const { error } = await dispatch(readPosts(channelId, ids));
    if (!error) ids.forEach((id) => waiting.delete(id));
    return !error;
  });
  const [dwell] = useState(() => {
    const report = debounce(reporter.start);
    return makeDwell<number>(DWELL, (ids) => {
      const unread = ids.filter((id) => getPost(store.getState(), id)?.read === false && !waiting.has(id));
      if (!unread.length) return;
      unread.forEach((id) => waiting.add(id));
      report();
    });
  });

  useEffect(() => {
    dwell.update(isSeen ? inView.current : []);
    return dwell.stop;
  }, [dwell, isSeen]);

  return (postIds: number[]) => {
    inView.current = postIds;
    if (isSeen) dwell.update(postIds);
  };
}
