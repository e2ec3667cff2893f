import { loadChannelIfNeed } from "@/actions/messaging/channels";
import { checkoutEnterprise, isSwitchingEnterprise } from "@/actions/organisation/enterprises";
import { NavigationFromNotification } from "@/constants/views";
import {
  CHANNEL_TAB,
  dismissAllModals,
  goToScreenChannelInChannelList,
  gotoTargetTab,
  popTopScreen,
  resetToChannelList,
} from "@/navigation/helpers";
import { getOpenScreens, getWorkingScreenId, confirmLeavingAll } from "@/navigation/nav";
import { getChannelIdOfProps } from "@/navigation/runtimeState";
import type { NotificationData } from "@/platform/notifications";
import { getCurrentEnterpriseId } from "@/store/enterprise/selectors";
import type { AppStore } from "@/store/types";
import { withLoadingOverlay } from "@/ui/kit/dialogs/withLoadingOverlay";

/** The notification that was tapped last. */
let latest: { data: NotificationData; isFinished: boolean } | undefined;

/** Returns the notification tapped last, once, unless it was followed and the user has left its channel since. */
export function takePendingNotification(): NotificationData | undefined {
  const pending = latest;
  latest = undefined;
  return pending && (!pending.isFinished || isOnTop(toId(pending.data.channel_id)))
    ? pending.data
    : undefined;
}

/** Keeps a notification for the start of the app, which follows it later. */
export function setPendingNotification(data: NotificationData | null | undefined) {
  latest = data ? { data, isFinished: false } : undefined;
}

/** Enters the enterprise of a tapped notification and opens its channel, unless a newer one is tapped meanwhile. */
export async function followNotification(store: AppStore, data: NotificationData) {
  const currentId = getCurrentEnterpriseId(store.getState());
  const enterpriseId = toId(data.enterprise_id) || currentId;
  // A switch in progress would leave the enterprise again.
  const needsSwitch = enterpriseId !== currentId || isSwitchingEnterprise();
  const opensChannel = !!data.page || data.navigation === NavigationFromNotification.Channel;
  const channelId = opensChannel ? toId(data.channel_id) : "";
  if (!needsSwitch && !channelId) return;

  const notification = { data, isFinished: false };
  latest = notification;
  const isSuperseded = () => latest !== notification;
  try {
    if (!(await confirmLeavingAll()) || isSuperseded()) return;
    if (needsSwitch) {
      if ((await withLoadingOverlay(store.dispatch(checkoutEnterprise(enterpriseId)))).error) return;
      // The open screens belong to the previous enterprise.
      await resetToChannelList();
    }
    if (!channelId || (await store.dispatch(loadChannelIfNeed(channelId))).error || isSuperseded()) return;
    await dismissAllModals();
    gotoTargetTab(CHANNEL_TAB);
    // An open channel is replaced: a new screen starts at the new messages, and "back" must not lead to the old one.
    if (isOnTop(channelId)) await popTopScreen();
    goToScreenChannelInChannelList({ channelId });
  } finally {
    // If the store was cleared in the meantime, the app is starting again, and that start follows the notification.
    notification.isFinished = !!getCurrentEnterpriseId(store.getState());
  }
}

/** The ids in a notification can be strings or numbers. */
const toId = (value: unknown) =>
  typeof value === "string" || typeof value === "number" ? String(value) : "";

function isOnTop(channelId: string) {
  const top = getOpenScreens().find(({ id }) => id === getWorkingScreenId());
  return top?.name === "ScrollChannel" && getChannelIdOfProps(top.props) === channelId;
}
