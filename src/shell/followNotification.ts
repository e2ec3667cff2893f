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

/** The notification tapped last. */
let latest: { data: NotificationData; isFinished: boolean } | undefined;

/** Hands over the notification tapped last, unless the user has gone on from where it leads. */
export function takePendingNotification(): NotificationData | undefined {
  const taken = latest;
  latest = undefined;
  return taken && (!taken.isFinished || isOnTop(idOf(taken.data.channel_id))) ? taken.data : undefined;
}

/** For a start of the app, which will take it. */
export function setPendingNotification(data: NotificationData | null | undefined) {
  latest = data ? { data, isFinished: false } : undefined;
}

/** Enters the enterprise of a tapped notification and opens its channel, unless a newer one leads elsewhere. */
export async function followNotification(store: AppStore, data: NotificationData) {
  const currentId = getCurrentEnterpriseId(store.getState());
  const enterpriseId = idOf(data.enterprise_id) || currentId;
  // A switch under way would lead away again.
  const isElsewhere = enterpriseId !== currentId || isSwitchingEnterprise();
  const leadsToChannel = !!data.page || data.navigation === NavigationFromNotification.Channel;
  const channelId = leadsToChannel ? idOf(data.channel_id) : "";
  if (!isElsewhere && !channelId) return;

  const own = { data, isFinished: false };
  latest = own;
  const isSuperseded = () => latest !== own;
  try {
    if (!(await confirmLeavingAll()) || isSuperseded()) return;
    if (isElsewhere) {
      if ((await withLoadingOverlay(store.dispatch(checkoutEnterprise(enterpriseId)))).error) return;
      // What is open belongs to the enterprise before.
      await resetToChannelList();
    }
    if (!channelId || (await store.dispatch(loadChannelIfNeed(channelId))).error || isSuperseded()) return;
    await dismissAllModals();
    gotoTargetTab(CHANNEL_TAB);
    // Opened anew it begins with what has come, and "back" must not lead to it once more.
    if (isOnTop(channelId)) await popTopScreen();
    goToScreenChannelInChannelList({ channelId });
  } finally {
    // A store that was emptied meanwhile belongs to a new start, which leads on to it.
    own.isFinished = !!getCurrentEnterpriseId(store.getState());
  }
}

/** Ids come from outside as texts or as numbers. */
const idOf = (value: unknown) =>
  typeof value === "string" || typeof value === "number" ? String(value) : "";

function isOnTop(channelId: string) {
  const top = getOpenScreens().find(({ id }) => id === getWorkingScreenId());
  return top?.name === "ScrollChannel" && getChannelIdOfProps(top.props) === channelId;
}
