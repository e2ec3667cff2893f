import { loadChannelIfNeed } from "@/actions/messaging/channels";
import { checkoutEnterprise } from "@/actions/organisation/enterprises";
import { CHANNEL_TAB, goToScreenChannelInChannelList, gotoTargetTab } from "@/navigation/helpers";
import type { NotificationData } from "@/platform/notifications";
import { getCurrentEnterpriseId } from "@/store/enterprise/selectors";
import type { AppStore } from "@/store/types";

/** Ids come from outside as texts or as numbers. */
const idOf = (value: unknown) =>
  typeof value === "string" || typeof value === "number" ? String(value) : "";

/** Enters the enterprise of a tapped notification and opens its channel, if it names one. */
export async function followNotification(store: AppStore, { enterprise_id, channel_id }: NotificationData) {
  const enterpriseId = idOf(enterprise_id);
  if (enterpriseId && enterpriseId !== getCurrentEnterpriseId(store.getState())) {
    const { error } = await store.dispatch(checkoutEnterprise(enterpriseId));
    if (error) return;
  }
  const channelId = idOf(channel_id);
  if (!channelId || (await store.dispatch(loadChannelIfNeed(channelId))).error) return;
  gotoTargetTab(CHANNEL_TAB);
  goToScreenChannelInChannelList({ channelId });
}
