import { useEffect, useRef, useState } from "react";

import { retryUntilDone } from "@/actions/retryUntilDone";
import { debounce } from "@/common/debounce";
import { hasFinalResult, type Result } from "@/common/result";
import { useStableCallback } from "@/common/useStableCallback";
import { getEnterpriseVisit } from "@/store/enterprise/selectors";
import { useStore } from "@/store/hooks";
import { useLoader } from "@/ui/kit/pages/useLoader";

import { makeDwellTimer } from "./makeDwellTimer";

/** How long an item must be in view to count as read, in ms. */
const READ_AFTER_MS = 300;

interface Reading {
  /** Whether the user can see the list, as returned by `useIsSeen`. */
  isSeen: boolean;
  /** Returns whether an item is unread in the current state of the store. */
  isUnread: (id: number) => boolean;
  send: (ids: number[]) => Promise<Result<unknown>>;
}

/** Reports read items in batches. Call the returned function with the ids in view whenever they change. */
export function useMarkAsRead({ isSeen, isUnread, send }: Reading) {
  const inView = useRef<number[]>([]);
  const [pendingIds] = useState(() => new Set<number>());
  const stableIsUnread = useStableCallback(isUnread);
  const stableSend = useStableCallback(send);

  const reporter = useLoader(async () => {
    const ids = [...pendingIds];
    if (!ids.length) return true;
    const result = await send(ids);
    // Rejected ids stay here and are sent with the next ids. Otherwise, every scroll would report them again.
    if (!result.error) ids.forEach((id) => pendingIds.delete(id));
    return hasFinalResult(result);
  });
  const [dwellTimer] = useState(() => {
    const report = debounce(reporter.start);
    return makeDwellTimer<number>(READ_AFTER_MS, (ids) => {
      const unread = ids.filter((id) => stableIsUnread(id) && !pendingIds.has(id));
      if (!unread.length) return;
      unread.forEach((id) => pendingIds.add(id));
      report();
    });
  });
  useEffect(() => {
    dwellTimer.update(isSeen ? inView.current : []);
    return dwellTimer.stop;
  }, [dwellTimer, isSeen]);

  const store = useStore();
  useEffect(() => {
    const visit = getEnterpriseVisit(store.getState());
    // Sends the ids that are still waiting when the user leaves the list, because these items were read, too.
    return () => {
      const ids = [...pendingIds];
      pendingIds.clear();
      if (!ids.length || getEnterpriseVisit(store.getState()) !== visit) return;
      void store.dispatch(retryUntilDone(() => stableSend(ids)));
    };
  }, [store, pendingIds, stableSend]);

  return (ids: number[]) => {
    inView.current = ids;
    if (isSeen) dwellTimer.update(ids);
  };
}
