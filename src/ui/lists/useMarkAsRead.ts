import { useEffect, useRef, useState } from "react";

import { retryUntilDone } from "@/actions/retryUntilDone";
import { debounce } from "@/common/debounce";
import { hasFinalResult, type Result } from "@/common/result";
import { useStableCallback } from "@/common/useStableCallback";
import { getEnterpriseVisit } from "@/store/enterprise/selectors";
import { useStore } from "@/store/hooks";
import { useLoader } from "@/ui/kit/pages/useLoader";

import { makeDwellTimer } from "./makeDwellTimer";

/** How long something must be in view to count as read. */
const READ_AFTER_MS = 300;

interface Reading {
  /** The user looks at the list: `useIsSeen`. */
  isSeen: boolean;
  /** Judged by the store at that moment. */
  isUnread: (id: number) => boolean;
  send: (ids: number[]) => Promise<Result<unknown>>;
}

/** Reports what was read among the things in view, each burst in one request. Tell it what is in view. */
export function useMarkAsRead({ isSeen, isUnread, send }: Reading) {
  const inView = useRef<number[]>([]);
  const [waiting] = useState(() => new Set<number>());
  const stableIsUnread = useStableCallback(isUnread);
  const stableSend = useStableCallback(send);

  const reporter = useLoader(async () => {
    const ids = [...waiting];
    if (!ids.length) return true;
    const result = await send(ids);
    // Refused ones go out with the next: each move of the list would report them again.
    if (!result.error) ids.forEach((id) => waiting.delete(id));
    return hasFinalResult(result);
  });
  const [dwellTimer] = useState(() => {
    const report = debounce(reporter.start);
    return makeDwellTimer<number>(READ_AFTER_MS, (ids) => {
      const unread = ids.filter((id) => stableIsUnread(id) && !waiting.has(id));
      if (!unread.length) return;
      unread.forEach((id) => waiting.add(id));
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
    // What the service has not heard of yet is read all the same when the user leaves the list.
    return () => {
      const ids = [...waiting];
      waiting.clear();
      if (!ids.length || getEnterpriseVisit(store.getState()) !== visit) return;
      void store.dispatch(retryUntilDone(() => stableSend(ids)));
    };
  }, [store, waiting, stableSend]);

  return (ids: number[]) => {
    inView.current = ids;
    if (isSeen) dwellTimer.update(ids);
  };
}
