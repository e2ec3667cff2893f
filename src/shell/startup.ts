import { deleteOrphanedCopies, sendGroupPosts } from "@/actions/messaging/sendQueue";
import { checkoutEnterprise } from "@/actions/organisation/enterprises";
import { forceLogout } from "@/actions/session/forceLogout";
import { chooseServer, loadClientConfig } from "@/actions/session/general";
import { loadMe } from "@/actions/session/signIn";
import { Client1 } from "@/client/client1";
import { configureNetworkClient } from "@/client/configureNetworkClient";
import type { AppCredentials } from "@/client/storedSession";
import { isSessionRefused, type Result } from "@/common/result";
import { AppConfig } from "@/constants/appConfig";
import { DeviceTypes } from "@/constants/views";
import {
  gotoTargetTab,
  resetToChannelList,
  resetToCompleteEnterprise,
  resetToLogin,
  resetToNoConnection,
  showInvite,
} from "@/navigation/helpers";
import { getSavedTab } from "@/navigation/savedTab";
import { IS_TABLET } from "@/platform/deviceInfo";
import { KeyValueStorage } from "@/platform/deviceStorage";
import { FileLogger } from "@/platform/fileLog";
import { getInitialLink } from "@/platform/links";
import { initNotifications } from "@/platform/notifications";
import type { NotificationData } from "@/platform/notifications";
import { WeChat } from "@/platform/openPlatforms";
import { getCurrentEnterpriseId, getMyEnterprises } from "@/store/enterprise/selectors";
import { waitForHydration } from "@/store/persistence";
import type { AppStore } from "@/store/types";
import { getCurrentLocale, getFirstInvite } from "@/store/users/selectors";
import { setDeepLinkURL } from "@/store/views/actions";

import { followNotification, setPendingNotification, takePendingNotification } from "./followNotification";
import { ManagedConfigHandler } from "./managedConfiguration";

let prepared: Promise<unknown> | undefined;

interface Start {
  /** The first screen is there, and has replaced all that was open. */
  isFinished: boolean;
}
let latestStart: Start = { isFinished: true };

/** Follows a tapped notification: at once, or as soon as the start that is under way is through. */
export function handleNotificationTap(store: AppStore, data: NotificationData) {
  if (!latestStart.isFinished) setPendingNotification(data);
  else if (getCurrentEnterpriseId(store.getState())) void followNotification(store, data);
}

/** Leads to the first screen: the tabs, the sign-in, or the completion of a new enterprise. */
export async function resetPagesAndInit(
  store: AppStore,
  credentials?: AppCredentials | null,
  launchProps?: NotificationData | null,
) {
  const start: Start = (latestStart = { isFinished: !credentials });
  setPendingNotification(credentials && (launchProps ?? takePendingNotification()));
  await (prepared ??= prepareProcess(store));

  store.dispatch(chooseServer(credentials ? Client1.getUrl() : ManagedConfigHandler.getServerUrl()));
  if (credentials) {
    // A newer start, a logout that has begun or a new sign-in chooses the screen by itself.
    const session = Client1.getSession();
    const isCurrent = () => start === latestStart && Client1.getSession() === session;
    waitForHydration(store, () => void openWithSession(store, start, session, isCurrent));
  } else {
    void store.dispatch(loadClientConfig());
    await resetToLogin();
  }
}

/** What a process needs once. None of it may keep the user from the first screen. */
function prepareProcess(store: AppStore) {
  const inBackground = {
    "WeChat registration": WeChat.register(AppConfig.WeChatAppId, AppConfig.WeChatUniversalLink),
    "sidebar setting": showSidebarOnTablets(),
    notifications: initNotifications(),
    "left copies": new Promise<void>((resolve) => waitForHydration(store, resolve)).then(() =>
      store.dispatch(deleteOrphanedCopies()),
    ),
    "launching link": getInitialLink().then((url) => store.dispatch(setDeepLinkURL(url ?? ""))),
  };
  for (const [name, step] of Object.entries(inBackground)) step.catch(logFailure(name));
  return configureNetworkClient().catch(logFailure("network client"));
}

const logFailure = (step: string) => (error: unknown) => FileLogger.error(`Start-up, ${step}: `, error);

/** Unless the user has chosen otherwise. */
async function showSidebarOnTablets() {
  if (!IS_TABLET) return;
  const key = DeviceTypes.PERMANENT_SIDEBAR_SETTINGS;
  if (!(await KeyValueStorage.getStorageAsync(key))) await KeyValueStorage.setStorageAsync(key, "true");
}

async function openWithSession(store: AppStore, start: Start, session: number, isCurrent: () => boolean) {
  // Screens tell it to the client, but much is asked for before the first one is there.
  Client1.setAcceptLanguage(getCurrentLocale(store.getState()));
  /** An error: the service is out of reach, which does not end the session. */
  const open = async (): Promise<Result<true>> => {
    const error = await loadUser(store);
    if (!isCurrent()) return { data: true };
    if (error && isSessionRefused(error)) forceLogout(store.dispatch, session);
    else if (error) return { error };
    else await showWork(store, start, isCurrent);
    return { data: true };
  };
  const signInAnew = () => {
    // The stored session stays until somebody has signed in.
    Client1.forgetSession();
    void resetPagesAndInit(store);
  };
  if ((await open()).error) await resetToNoConnection({ retry: open, signInAnew });
}

async function showWork(store: AppStore, start: Start, isCurrent: () => boolean) {
  const { dispatch, getState } = store;
  const isAtWork = !!getCurrentEnterpriseId(getState());
  await (isAtWork ? resetToChannelList() : resetToCompleteEnterprise());
  start.isFinished = true;
  if (!isAtWork || !isCurrent()) return;
  void dispatch(sendGroupPosts());
  const tab = getSavedTab();
  if (tab) gotoTargetTab(tab);
  const tapped = takePendingNotification();
  if (tapped) await followNotification(store, tapped);
  if (isCurrent() && getFirstInvite(getState())) await showInvite();
}

/** With the enterprise that he works in: only a user who belongs to none may be left without. */
async function loadUser({ dispatch, getState }: AppStore) {
  const { error } = await dispatch(loadMe());
  const [first] = getMyEnterprises(getState());
  if (error || !first || getCurrentEnterpriseId(getState())) return error;
  return (await dispatch(checkoutEnterprise(first.id))).error;
}
