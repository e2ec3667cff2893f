import { useEffect, useEffectEvent, useRef } from "react";

import { RequestStatus } from "@/constants/domain";
import { dismissSpecifiedModal } from "@/navigation/helpers";
import { getCurrentEnterpriseId } from "@/store/enterprise/selectors";
import { useSelector } from "@/store/hooks";
import { useIsSeen } from "@/ui/lists/useIsSeen";

/**
 * Closes a modal when the connection is lost while the modal is visible. A modal that was opened offline stays open. So
 * does a covered modal, because the screens opened from it would close too. While the app is in the background, the
 * modal also stays, because the user would lose the typed text while looking something up in another app.
 */
export function useCloseOnDisconnect(componentId: string) {
  const isSeen = useIsSeen(componentId);
  const enterpriseId = useSelector(getCurrentEnterpriseId);
  const status = useSelector((state) => state.requests.general.websocket.status);
  const previous = useRef({ enterpriseId, status });
  const closeIfLost = useEffectEvent(() => {
    const isLost = status === RequestStatus.FAILURE || status === RequestStatus.NOT_STARTED;
    if (isLost && isSeen) void dismissSpecifiedModal(componentId);
  });
  useEffect(() => {
    if (previous.current.enterpriseId === enterpriseId && previous.current.status === status) return;
    previous.current = { enterpriseId, status };
    closeIfLost();
  }, [enterpriseId, status]);
}
