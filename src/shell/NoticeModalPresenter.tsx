import { useEffect } from "react";

import { retryUntilDone } from "@/actions/retryUntilDone";
import { loadNoticeByNoticeIds } from "@/actions/work/notices";
import { dismissSpecifiedModal, showModalOverCurrentContext } from "@/navigation/helpers";
import { getConnection } from "@/store/device/selectors";
import { useDispatch, useSelector } from "@/store/hooks";
import { getFirstSending, getNotice, getUnconfirmedSendings } from "@/store/notices/selectors";

/** A send-out can outlive its reminder in the store, which forgets reminders with their channels. */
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
 * Keeps the reminder pop-up open while a reminder waits for the user's answer. The pop-up chooses which one. Without a
 * connection there can be no answer, and it would lock the user out of the app.
 */
export function NoticeModalPresenter() {
  useMissingReminders();
  const isWaiting = useSelector((state) => getConnection(state) && getFirstSending(state) !== null);

  useEffect(() => {
    if (!isWaiting) return;
    let shownId: string | undefined;
    let isOver = false;
    const componentIdCallback = (componentId: string) => {
      shownId = componentId;
      if (isOver) void dismissSpecifiedModal(componentId);
    };
    showModalOverCurrentContext("NoticeModal", { componentIdCallback }, { staysOnTop: true });
    return () => {
      isOver = true;
      if (shownId) void dismissSpecifiedModal(shownId);
    };
  }, [isWaiting]);
  return null;
}
