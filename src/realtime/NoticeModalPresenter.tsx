import { useEffect } from "react";

import { ViewName } from "@/constants/views";
import { dismissSpecifiedModal, showModalOverCurrentContext } from "@/navigation/helpers";
import { getConnection } from "@/store/device/selectors";
import { useSelector } from "@/store/hooks";
import { getFirstSending } from "@/store/notices/selectors";

/**
 * Keeps the reminder pop-up open while a reminder waits for the user's answer. The pop-up chooses which one. Without a
 * connection there can be no answer, and it would lock the user out of the app.
 */
export function NoticeModalPresenter() {
  const isWaiting = useSelector((state) => getConnection(state) && getFirstSending(state) !== null);

  useEffect(() => {
    if (!isWaiting) return;
    let shownId: string | undefined;
    let isOver = false;
    const componentIdCallback = (componentId: string) => {
      shownId = componentId;
      if (isOver) void dismissSpecifiedModal(componentId);
    };
    showModalOverCurrentContext(ViewName.NoticeModal, { componentIdCallback });
    return () => {
      isOver = true;
      if (shownId) void dismissSpecifiedModal(shownId);
    };
  }, [isWaiting]);
  return null;
}
