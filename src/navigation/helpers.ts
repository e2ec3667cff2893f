import { AppEventBus } from "@/common/appEventBus";
import { Colors } from "@/constants/theme";

import * as nav from "./nav";
import type { ScreenArgs, PropsOf, ScreenName } from "./nav";
import { mayHoldInput, merge } from "./tree";
import type { ScreenOptions, Stack } from "./tree";

export const BOTTOM_TABS_LAYOUT = "BOTTOM_TABS_LAYOUT";
export const COLLABORATION_TAB = "COLLABORATION_TAB";
export const OBJECTIVE_TAB = "OBJECTIVE_TAB";
export const CHANNEL_TAB = "CHANNEL_TAB";
export const PERF_TAB = "PERF_TAB";
export const ME_TAB = "ME_TAB";
/** In the order of the indexes that tab events report. */
export const NavigationTabs = [COLLABORATION_TAB, OBJECTIVE_TAB, CHANNEL_TAB, PERF_TAB, ME_TAB] as const;
/** The root screen of the message tab. */
export const ChannelTabComponentId = "Component4";

const page: ScreenOptions = { layout: { componentBackgroundColor: Colors.surface } };
/** For a modal that leaves the screen below in view. */
export const transparentModalOptions: ScreenOptions = {
  layout: { componentBackgroundColor: "transparent" },
  modalPresentationStyle: "overCurrentContext",
};

const top = nav.getWorkingScreenId;

// ---- roots

const tab = (id: string, name: ScreenName, label: string, icon: number, entryId?: string): Stack => ({
  id,
  entries: [nav.makeEntry(name, {}, page, entryId)],
  tab: { label, icon, badge: "" },
});

export const resetToChannelList = () =>
  nav.setRoot(BOTTOM_TABS_LAYOUT, [
    tab(
      COLLABORATION_TAB,
      "Collaboration",
      "任务",
      require("@assets/pictures/bottom_tabs/collaboration.png"),
    ),
    tab(OBJECTIVE_TAB, "Objective", "目标", require("@assets/pictures/bottom_tabs/objective.png")),
    tab(
      CHANNEL_TAB,
      "ChannelList",
      "消息",
      require("@assets/pictures/bottom_tabs/channel.png"),
      ChannelTabComponentId,
    ),
    tab(PERF_TAB, "WebPagePerf", "绩效", require("@assets/pictures/bottom_tabs/perf.png")),
    tab(ME_TAB, "PersonalInformation", "我", require("@assets/pictures/bottom_tabs/me.png")),
  ]);

const resetTo = <N extends ScreenName>(name: N, ...[passProps]: ScreenArgs<N>) =>
  nav.setRoot(name, [{ id: name, entries: [nav.makeEntry(name, passProps, page)] }]);

export const resetToLogin = () => resetTo("Login");
/** Whether nobody is signed in. A sign-in screen alone does not mean that, as it can also be open above the tabs. */
export const isLoginRoot = () => nav.getTree().layers[0]?.id === "Login";
export const resetToStartPage = () => resetTo("StartPage");
export const resetToCompleteEnterprise = () => resetTo("CompleteEnterprise");
export const resetToNoConnection = (props: PropsOf<"NoConnection">) => resetTo("NoConnection", props);

// ---- pushes: onto the stack of the screen on top

export function goToAssignScreen<N extends ScreenName>(name: N, ...[passProps, options = {}]: ScreenArgs<N>) {
  nav.push(top(), nav.makeEntry(name, passProps, merge(page, options)));
}

type ChannelProps = PropsOf<"ScrollChannel">;

export const goToScreenChannel = (props: ChannelProps) => goToAssignScreen("ScrollChannel", props);

export const goToScreenTaskDetail = (props: ChannelProps) =>
  goToScreenChannel({ ...props, defaultPage: "TaskDetail" });

export const goToScreenObjectiveDetail = (props: ChannelProps) =>
  goToScreenChannel({ ...props, defaultPage: "ObjectiveDetail" });

/** Opens a channel in the message tab, whatever is on top. The caller selects the tab. */
export const goToScreenChannelInChannelList = (props: ChannelProps) =>
  nav.push(ChannelTabComponentId, nav.makeEntry("ScrollChannel", props, page));

export const popTopScreen = (componentId = top()) => nav.pop(componentId);

export const popToRoot = () => nav.popToFirst(top());

/** Returns to the root screen of the current tab. */
export async function popToBottomTab() {
  await dismissAllModals();
  await popToRoot();
}

// ---- modals

export function showModal<N extends ScreenName>(name: N, ...[passProps, options = {}]: ScreenArgs<N>) {
  nav.showModal(nav.makeEntry(name, passProps, merge(page, options)));
}

export const showSearchModal = (initialValue = "") => showModal("Search", { initialValue });

/** Opens a modal that leaves the screen below visible, and returns its id. */
export function showModalOverCurrentContext<N extends ScreenName>(
  name: N,
  ...[passProps, options = {}]: ScreenArgs<N>
) {
  const entry = nav.makeEntry(name, passProps, merge(transparentModalOptions, options));
  nav.showModal(entry);
  return entry.id;
}

export const dismissModal = () => nav.dismissModal(top());
export const dismissSpecifiedModal = (componentId: string) => nav.dismissModal(componentId);
export const dismissAllModals = () => nav.dismissAllModals();

// ---- overlays: above everything, but never counted as the screen on top

export async function showOverlay<N extends ScreenName>(
  name: N,
  ...[passProps, options = {}]: ScreenArgs<N>
) {
  const entry = nav.makeEntry(name, passProps, merge(transparentModalOptions, options));
  nav.showOverlay(entry);
  return entry.id;
}

export const isInviteOpen = () => nav.getTree().overlays.some(({ name }) => name === "DealInvite");

/** Asks about the open invitations, one after the other. */
export async function showInvite() {
  AppEventBus.emit("RECEIVED_NEW_INVITE");
  // The event closes an open overlay, unless that is still sending an answer or is not mounted yet. In these cases, it
  // shows the new invitation, too.
  if (!isInviteOpen()) await showOverlay("DealInvite");
}

export const dismissOverlay = (componentId: string) => nav.dismissOverlay(componentId);

export const showOperateResult = (success = true, result = "", size = 120) =>
  showOverlay("OperateResult", { success, result, size });

// ---- tabs and options

/** Selects a tab and closes the modals above it, unless one of them could hold input that would be lost. */
export function gotoTargetTab(tabId: string) {
  const [, ...modals] = nav.getTree().layers;
  nav.selectTab(tabId);
  if (!modals.some(mayHoldInput)) void dismissAllModals();
}

export function updateBottomTabsUnreadCount(count: number, tabId: string = CHANNEL_TAB) {
  nav.setBadge(tabId, count > 99 ? "99+" : count > 0 ? String(count) : "");
}

export function mergeNavigationOptions(componentId: string, options: ScreenOptions) {
  if (options.bottomTabs?.currentTabId) nav.selectTab(options.bottomTabs.currentTabId);
  else nav.mergeOptions(componentId, options);
}
