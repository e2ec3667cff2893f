import { loadChannelIfNeed } from "@/actions/messaging/channels";
import { checkoutEnterprise } from "@/actions/organisation/enterprises";
import { NavigationFromNotification } from "@/constants/views";
import {
  CHANNEL_TAB,
  dismissAllModals,
  goToScreenChannelInChannelList,
  gotoTargetTab,
  popTopScreen,
  resetToChannelList,
} from "@/navigation/helpers";
import { getOpenScreens, getWorkingScreenId, mayLeaveAll } from "@/navigation/nav";
import { getChannelIdOfProps } from "@/navigation/runtimeState";
import type { NotificationData } from "@/platform/notifications";
import { getCurrentEnterpriseId } from "@/store/enterprise/selectors";
import type { AppStore } from "@/store/types";

/** Ids come from outside as texts or as numbers. */
const idOf = (value: unknown) =>
  typeof value === "string" || typeof value === "number" ? String(value) : "";

/** Enters the enterprise of a tapped notification and opens its channel, if that is what it leads to. */
export async function followNotification(store: AppStore, data: NotificationData) {
  const enterpriseId = idOf(data.enterprise_id);
  const isElsewhere = !!enterpriseId && enterpriseId !== getCurrentEnterpriseId(store.getState());
  const leadsToChannel = !!data.page || data.navigation === NavigationFromNotification.Channel;
  const channelId = leadsToChannel ? idOf(data.channel_id) : "";
  if (!(isElsewhere || channelId) || !(await mayLeaveAll())) return;

  if (isElsewhere) {
    if ((await store.dispatch(checkoutEnterprise(enterpriseId))).error) return;
    // What is open belongs to the enterprise before.
    await resetToChannelList();
  }
  if (!channelId || (await store.dispatch(loadChannelIfNeed(channelId))).error) return;
  await dismissAllModals();
  gotoTargetTab(CHANNEL_TAB);
  // Opened anew it begins with what has come, and "back" must not lead to it once more.
  if (isOnTop(channelId)) await popTopScreen();
  goToScreenChannelInChannelList({ channelId });
}

function isOnTop(channelId: string) {
  const top = getOpenScreens().find(({ id }) => id === getWorkingScreenId());
  return top?.name === "ScrollChannel" && getChannelIdOfProps(top.props) === channelId;
}
