import { useEffect, useRef } from "react";

import { getEnterprisePostSummaries } from "@/actions/messaging/postReading";
import { getEnterprisesByUserId } from "@/actions/organisation/enterprises";
import { retryUntilDone } from "@/actions/retryUntilDone";
import { makeLoader } from "@/common/makeLoader";
import { CHANNEL_TAB, PERF_TAB, updateBottomTabsUnreadCount } from "@/navigation/helpers";
import { NetworkIndicator } from "@/realtime/NetworkIndicator";
import type { Id } from "@/records/common";
import { getCurrentEnterprise, getCurrentEnterpriseId, getEnterpriseIds } from "@/store/enterprise/selectors";
import { useDispatch, useSelector } from "@/store/hooks";
import { getTodoCount } from "@/store/performances/selectors";
import { getEnterpriseUnreadCountById } from "@/store/posts/selectors";

import { NoticeModalPresenter } from "./NoticeModalPresenter";

/** Runs what is needed as long as the five tabs exist: the connection, the tabs' badges and the reminder pop-up. */
export function GlobalStatusHost() {
  const dispatch = useDispatch();
  const enterpriseIds = useSelector(getEnterpriseIds);
  const unreadCount = useSelector((state) =>
    getEnterpriseUnreadCountById(state, getCurrentEnterpriseId(state)),
  );
  const todoCount = useSelector(getTodoCount) ?? 0;

  const knownIds = useRef<Id[]>([]);
  useEffect(() => {
    const added = enterpriseIds.filter((id) => !knownIds.current.includes(id));
    knownIds.current = enterpriseIds;
    if (added.length) void dispatch(retryUntilDone(getEnterprisePostSummaries(added)));
  }, [dispatch, enterpriseIds]);

  // A user who has just joined a company can be in it before its record has been loaded.
  const hasCompany = useSelector(getCurrentEnterprise) !== null;
  useEffect(() => {
    if (hasCompany) return;
    const loader = makeLoader(async () => !(await dispatch(getEnterprisesByUserId())).error);
    loader.start();
    return loader.stop;
  }, [dispatch, hasCompany]);

  useEffect(() => updateBottomTabsUnreadCount(unreadCount, CHANNEL_TAB), [unreadCount]);
  useEffect(() => updateBottomTabsUnreadCount(todoCount, PERF_TAB), [todoCount]);

  return (
    <>
      <NetworkIndicator />
      <NoticeModalPresenter />
    </>
  );
}
