import { deleteOrphanedCopies, sendGroupPosts } from "@/actions/messaging/sendQueue";
import { checkoutEnterprise } from "@/actions/organisation/enterprises";
import { renewDeviceToken } from "@/actions/session/account";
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
  /** Whether the first screen is open and has replaced all others. */
  isFinished: boolean;
}
let latestStart: Start = { isFinished: true };

/** Follows a tapped notification immediately, or after the start in progress has opened the first screen. */
export function handleNotificationTap(store: AppStore, data: NotificationData) {
  if (!latestStart.isFinished) setPendingNotification(data);
  else if (getCurrentEnterpriseId(store.getState())) void followNotification(store, data);
}

/** Opens the first screen: the tabs, the sign-in, or the completion of a new enterprise. */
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
    // A newer start, a logout or a new sign-in chooses the screen itself, so this start must not.
    const session = Client1.getSession();
    const isCurrent = () => start === latestStart && Client1.getSession() === session;
    waitForHydration(store, () => void openWithSession(store, start, session, isCurrent));
  } else {
    void store.dispatch(loadClientConfig());
    await resetToLogin();
  }
}

/** Runs the setup that each process needs once. No failure may keep the user from the first screen. */
function prepareProcess(store: AppStore) {
  const hydrated = new Promise<void>((resolve) => waitForHydration(store, resolve));
  const backgroundSteps = {
    "WeChat registration": WeChat.register(AppConfig.WeChatAppId, AppConfig.WeChatUniversalLink),
    "sidebar setting": showSidebarOnTablets(),
    notifications: initNotifications(),
    "push token": hydrated.then(() => store.dispatch(renewDeviceToken())),
    "leftover copies": hydrated.then(() => store.dispatch(deleteOrphanedCopies())),
    "launching link": getInitialLink().then((url) => store.dispatch(setDeepLinkURL(url ?? ""))),
  };
  for (const [name, step] of Object.entries(backgroundSteps)) step.catch(logFailure(name));
  return configureNetworkClient().catch(logFailure("network client"));
}

const logFailure = (step: string) => (error: unknown) => FileLogger.error(`Start-up, ${step}: `, error);

/** Shows the sidebar on tablets, unless the user has chosen otherwise. */
async function showSidebarOnTablets() {
  if (!IS_TABLET) return;
  const key = DeviceTypes.PERMANENT_SIDEBAR_SETTINGS;
  if (!(await KeyValueStorage.getStorageAsync(key))) await KeyValueStorage.setStorageAsync(key, "true");
}

async function openWithSession(store: AppStore, start: Start, session: number, isCurrent: () => boolean) {
  // Screens set the language, too, but many requests are sent before the first screen is mounted.
  Client1.setAcceptLanguage(getCurrentLocale(store.getState()));
  /** Opens the first screen. Returns an error when the service is unreachable, which does not end the session. */
  const open = async (): Promise<Result<true>> => {
    const error = await loadUser(store);
    if (!isCurrent()) return { data: true };
    if (error && isSessionRefused(error)) forceLogout(store.dispatch, session);
    else if (error) return { error };
    else await openFirstScreen(store, start, isCurrent);
    return { data: true };
  };
  const signInAgain = () => {
    // The stored session stays until somebody has signed in.
    Client1.forgetSession();
    void resetPagesAndInit(store);
  };
  if ((await open()).error) await resetToNoConnection({ retry: open, signInAgain });
}

async function openFirstScreen(store: AppStore, start: Start, isCurrent: () => boolean) {
  const { dispatch, getState } = store;
  const hasEnterprise = !!getCurrentEnterpriseId(getState());
  await (hasEnterprise ? resetToChannelList() : resetToCompleteEnterprise());
  start.isFinished = true;
  if (!hasEnterprise || !isCurrent()) return;
  void dispatch(sendGroupPosts());
  const tab = getSavedTab();
  if (tab) gotoTargetTab(tab);
  const tapped = takePendingNotification();
  if (tapped) await followNotification(store, tapped);
  if (isCurrent() && getFirstInvite(getState())) await showInvite();
}

/** Loads the user and enters an enterprise: only users who belong to none may continue without one. */
async function loadUser({ dispatch, getState }: AppStore) {
  const { error } = await dispatch(loadMe());
  const [first] = getMyEnterprises(getState());
  if (error || !first || getCurrentEnterpriseId(getState())) return error;
  return (await dispatch(checkoutEnterprise(first.id))).error;
}
