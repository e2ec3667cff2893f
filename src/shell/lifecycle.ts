import { Dimensions, Platform } from "react-native";

import { cleanUnreadChannelList } from "@/actions/messaging/channels";
import { deleteFileCache, deleteImageCache } from "@/actions/messaging/files/cache";
import { deleteOrphanedCopies } from "@/actions/messaging/sendQueue";
import { setEnterpriseCookie } from "@/actions/organisation/enterprises";
import { userDeviceActivity } from "@/actions/session/account";
import {
  checkSession,
  purgeOfflineStore,
  setAppState,
  setServerVersion,
  startDataCleanup,
} from "@/actions/session/general";
import { getAppCredentials } from "@/client/storedSession";
import type { AppCredentials } from "@/client/storedSession";
import { AppEventBus, type Removal } from "@/common/appEventBus";
import { SECOND } from "@/constants/general";
import { alert } from "@/navigation/alert";
import { popToBottomTab, resetToCompleteEnterprise, showInvite } from "@/navigation/helpers";
import { getOpenScreens, onNavigation, waitUntilClosed } from "@/navigation/nav";
import { getChannelIdOfProps, RuntimeState } from "@/navigation/runtimeState";
import { onAppStateChange } from "@/platform/appState";
import type { AppStateStatus } from "@/platform/appState";
import { IS_TABLET } from "@/platform/deviceInfo";
import { PreferenceBucket } from "@/platform/deviceStorage";
import { FileLogger } from "@/platform/fileLog";
import { onLink } from "@/platform/links";
import { ManagedConfigModule } from "@/platform/managedConfig";
import { clearNotifications, type NotificationData } from "@/platform/notifications";
import { reloadOnTimeZoneChange } from "@/platform/timeZone";
import { close } from "@/realtime/socket";
import type { Id } from "@/records/common";
import type { Invite } from "@/records/organisation";
import { getChannel } from "@/store/channels/selectors";
import { arrToIdBoolRecord } from "@/store/dataHelpers";
import { setDeviceAsTablet, setDeviceDimensions, setDeviceOrientation } from "@/store/device/actions";
import { getCurrentEnterpriseId } from "@/store/enterprise/selectors";
import { getAppState } from "@/store/general/selectors";
import { waitForHydration } from "@/store/persistence";
import { StoreHolder } from "@/store/storeHolder";
import type { AppStore } from "@/store/types";
import { setDeepLinkURL } from "@/store/views/actions";

import { initializeErrorHandling } from "./errorHandler";
import { ManagedConfigHandler } from "./managedConfiguration";
import { handleNotificationTap } from "./startup";

/** A user who returns within this time is not asked for the passcode again. */
const SHORT_ABSENCE = 5 * SECOND;

interface Context {
  store: AppStore;
  launchApp: (credentials?: AppCredentials | null) => Promise<void>;
}

/** Reacts to events that concern the whole app. */
export const AppLifecycleHandler = {
  /** Called once per process, when the store exists. */
  configure(context: Context) {
    const { store } = context;
    const { dispatch } = store;

    initializeErrorHandling(store);

    AppEventBus.on("NAVIGATION_RESET", () => void onLogout(context));
    AppEventBus.on("RESTART_APP", () => void onRestart(context));
    // Browsers don't tell why the service refuses a socket, so an open page may learn it only from its requests.
    AppEventBus.on("session_refused", () => void dispatch(checkSession()));
    AppEventBus.on("PURGE_APP", () => void dispatch(purgeOfflineStore(close)));
    AppEventBus.on("switch_to_complete_enterprise", () => void resetToCompleteEnterprise());
    AppEventBus.on("remove_tasks", (removal) => onRemoved(store, removal.taskIds, "任务", removal));
    AppEventBus.on("remove_objective", (removal) => onRemoved(store, [removal.objectiveId], "目标", removal));
    AppEventBus.on("RECEIVED_QEL_INVITE", (payload) => onInvite(store, payload));

    onLink((url) => dispatch(setDeepLinkURL(url)));
    ManagedConfigModule.onChange(() => void ManagedConfigHandler.handleManagedConfig());

    Dimensions.addEventListener("change", () => measureWindow(store));
    measureWindow(store);
    onAppStateChange((state) => onAppState(store, state));
    onAppState(store, "active");
  },
};

/** Whether the user is returning to the app by tapping a notification. */
let isOpenedByNotification = false;

function onAppState(store: AppStore, state: AppStateStatus) {
  const { dispatch } = store;
  const { enabled, previousAppState } = ManagedConfigHandler;
  ManagedConfigHandler.previousAppState = state;
  dispatch(setAppState(state === "active"));
  if (state === "active") {
    // A new time zone reloads the app, which would close what the tap has opened; the next return checks it.
    if (!isOpenedByNotification) void reloadOnTimeZoneChange();
    isOpenedByNotification = false;
    const enterpriseId = getCurrentEnterpriseId(store.getState());
    // All tabs of a browser share this cookie, and another one may be in another enterprise.
    if (Platform.OS === "web" && enterpriseId) void dispatch(setEnterpriseCookie(enterpriseId));
  }

  if (state === "active" && (!enabled || previousAppState === "background")) {
    void checkAuthentication();
    waitForHydration(store, () => void dispatch(userDeviceActivity(true)));
  } else if (state === "background") {
    ManagedConfigHandler.inBackgroundSince = Date.now();
    dispatch(startDataCleanup());
    dispatch(cleanUnreadChannelList());
    void dispatch(userDeviceActivity(false));
  }
}

async function checkAuthentication() {
  const { enabled, inAppPinCode, inBackgroundSince } = ManagedConfigHandler;
  if (enabled && inAppPinCode) {
    const wasAway = inBackgroundSince !== null && Date.now() - inBackgroundSince >= SHORT_ABSENCE;
    await ManagedConfigHandler.handleAuthentication(wasAway);
  }
  ManagedConfigHandler.inBackgroundSince = null;
}

function measureWindow({ dispatch }: AppStore) {
  const { height, width } = Dimensions.get("window");
  if (IS_TABLET) dispatch(setDeviceAsTablet());
  dispatch(setDeviceOrientation(height > width ? "PORTRAIT" : "LANDSCAPE"));
  dispatch(setDeviceDimensions(height, width));
}

/** Removes everything of the user from the device, then starts the app again. */
async function onLogout({ store, launchApp }: Context) {
  store.dispatch(close());
  store.dispatch(setServerVersion(""));
  const logFailure = (removal: Promise<unknown>) =>
    removal.catch((error) => FileLogger.error("Could not remove all data at the logout: ", error));
  void logFailure(deleteFileCache());
  void logFailure(deleteImageCache());
  void logFailure(store.dispatch(deleteOrphanedCopies()));
  void logFailure(clearNotifications());
  void logFailure(PreferenceBucket.removePreference("cert"));
  void logFailure(PreferenceBucket.removeFile("entities"));
  await launchApp();
}

async function onRestart({ store, launchApp }: Context) {
  measureWindow(store);
  await launchApp(await getAppCredentials());
}

function onInvite(store: AppStore, { invite }: { invite?: Invite }) {
  if (!invite || !getAppState(store.getState())) return;
  void showInvite();
}

/** Called when a notification is tapped while the app is running. */
export function onNotification(data: NotificationData) {
  const { store } = StoreHolder;
  if (!store || !data.enterprise_id || getAppState(store.getState())) return;
  isOpenedByNotification = true;
  handleNotificationTap(store, data);
}

/**
 * Tells the user that the open task or objective is gone. When another screen covers it, such as the editor of a field,
 * the message appears when the user returns. The screen closes only after the user has read the message.
 */
function onRemoved(store: AppStore, ids: Id[], kind: "任务" | "目标", { leaveFlag, selfFlag }: Removal) {
  const shownId = RuntimeState.getComponentIdByPropsChannelId(arrToIdBoolRecord(ids));
  const coveredScreen =
    shownId === null && getOpenScreens().find(({ props }) => ids.includes(getChannelIdOfProps(props) ?? ""));
  const removedId = coveredScreen ? getChannelIdOfProps(coveredScreen.props) : shownId;
  if (!removedId) return;

  const leftMessage = selfFlag
    ? "退出成功"
    : `您被移除了${getChannel(store.getState(), removedId)?.name ?? ""}`;
  const deletedMessage = `当前您查看的${kind}已删除，点击跳转至${kind}页面`;
  const showMessage = () =>
    alert(leaveFlag ? leftMessage : deletedMessage, "", [
      { text: "好的", onPress: () => void popToBottomTab() },
    ]);
  if (!coveredScreen) return showMessage();
  const stop = onNavigation("appeared", ({ componentId }) => {
    if (componentId !== coveredScreen.id) return;
    stop();
    showMessage();
  });
  void waitUntilClosed(coveredScreen.id).then(stop);
}
