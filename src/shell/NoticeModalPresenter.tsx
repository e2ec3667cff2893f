import { useEffect } from "react";

import { retryUntilDone } from "@/actions/retryUntilDone";
import { loadNoticeByNoticeIds } from "@/actions/work/notices";
import { dismissSpecifiedModal, showModalOverCurrentContext } from "@/navigation/helpers";
import { getConnection } from "@/store/device/selectors";
import { useDispatch, useSelector } from "@/store/hooks";
import { getFirstSending, getNotice, getUnconfirmedSendings } from "@/store/notices/selectors";

/** Loads missing reminders. When the user leaves a channel, the store removes its reminders, but not their sendings. */
function useMissingReminders() {
  const dispatch = useDispatch();
  const missing = useSelector((state) => {
    const ids = getUnconfirmedSendings(state).map(({ notice_id }) => notice_id);
    return ids.filter((id) => !getNotice(state, id)).join();
  });
  useEffect(() => {
    if (missing) void dispatch(retryUntilDone(loadNoticeByNoticeIds(missing.split(",").map(Number))));
  }, [dispatch, missing]);
}

/**
 * Keeps the reminder pop-up open while a reminder waits for the user's answer. The pop-up itself chooses the reminder.
 * Without a connection it stays closed, because the user could not answer and would be locked out of the app.
 */
export function NoticeModalPresenter() {
  useMissingReminders();
  const isWaiting = useSelector((state) => getConnection(state) && getFirstSending(state) !== null);

  useEffect(() => {
    if (!isWaiting) return;
    let shownId: string | undefined;
    let isCancelled = false;
    const componentIdCallback = (componentId: string) => {
      shownId = componentId;
      if (isCancelled) void dismissSpecifiedModal(componentId);
    };
    showModalOverCurrentContext("NoticeModal", { componentIdCallback }, { staysOnTop: true });
    return () => {
      isCancelled = true;
      if (shownId) void dismissSpecifiedModal(shownId);
    };
  }, [isWaiting]);
  return null;
}
