import { Fragment } from "react";

import { signOutLocally } from "@/actions/session/forceLogout";
import { Client1 } from "@/client/client1";
import { getAppCredentials, readAppCredentials, setAppCredentials } from "@/client/storedSession";
import { AppEventBus, type AppEvent } from "@/common/appEventBus";
import { UserTypes } from "@/constants/actionTypes";
import { alert } from "@/navigation/alert";
import * as helpers from "@/navigation/helpers";
import * as nav from "@/navigation/nav";
import { RuntimeState } from "@/navigation/runtimeState";
import { onAppStateChange } from "@/platform/appState";
import { setItem } from "@/platform/storage";
import { reloadOnTimeZoneChange } from "@/platform/timeZone";
import type { Invite, User } from "@/records/organisation";
import { receivedChannelList } from "@/store/channels/actions";
import { configureStore } from "@/store/configureStore";
import { checkoutEnterprise } from "@/store/enterprise/actions";
import { waitForHydration } from "@/store/persistence";
import { makeChannel } from "@/testing/records";

import { AppLifecycleHandler, onNotification } from "./lifecycle";
import { ManagedConfigHandler } from "./managedConfiguration";

jest.mock("@/navigation/alert");
jest.mock("@/navigation/helpers");
jest.mock("@/platform/appState", () => ({ getAppState: () => "active", onAppStateChange: jest.fn() }));
jest.mock("@/platform/timeZone");
jest.mock("@/platform/cookies", () => ({ clearCookies: () => Promise.reject(new Error("no cookie store")) }));
jest.mock("@/platform/credentials", () => {
  let kept: unknown = null;
  return {
    getCredentials: async () => kept,
    setCredentials: async (_: string, username: string, password: string) => (kept = { username, password }),
    removeCredentials: async () => (kept = null),
  };
});

const storage = {
  getItem: async () => null,
  setItem: async () => {},
  removeItem: async () => {},
  getKeys: async () => [],
};
const { store, persistor } = configureStore(storage);
const launchApp = jest.fn(async () => {});
AppLifecycleHandler.configure({ store, launchApp });
const enterState = jest.mocked(onAppStateChange).mock.calls.at(-1)![0];

const settled = () => new Promise((resolve) => setTimeout(resolve, 20));

beforeAll(async () => {
  await new Promise<void>((resolve) => waitForHydration(store, resolve));
  store.dispatch(checkoutEnterprise("e1"));
  store.dispatch(receivedChannelList([makeChannel()]));
});

// No timer may outlive the tests.
afterAll(() => persistor.flush());

beforeEach(() => {
  jest.clearAllMocks();
  enterState("active");
});

describe("a removed task or objective", () => {
  beforeAll(() => RuntimeState.addNavigationComponentId("s1", { channelId: "c1" }));
  afterAll(() => RuntimeState.removeNavigationComponentId("s1"));

  test.each<[event: AppEvent, title: string | undefined]>([
    [["remove_tasks", { taskIds: ["c0", "c1"] }], "当前您查看的任务已删除，点击跳转至任务页面"],
    [["remove_tasks", { taskIds: ["c1"], leaveFlag: true }], "您被移除了新品发布"],
    [["remove_tasks", { taskIds: ["c1"], leaveFlag: true, selfFlag: true }], "退出成功"],
    [["remove_objective", { objectiveId: "c1" }], "当前您查看的目标已删除，点击跳转至目标页面"],
    [["remove_tasks", { taskIds: ["c0"] }], undefined],
  ])("is announced only on its own screen: %j", (event, title) => {
    AppEventBus.emit(...event);
    const [call] = jest.mocked(alert).mock.calls;
    expect(call?.[0]).toBe(title);
    expect(helpers.popToBottomTab).not.toHaveBeenCalled();
    call?.[2]?.[0]?.onPress?.();
    expect(helpers.popToBottomTab).toHaveBeenCalledTimes(title ? 1 : 0);
  });
});

test("a task removed below another screen is announced once that screen closes", () => {
  nav.provideScreens({ Any: async () => ({ default: () => null }) }, Fragment, () => {});
  const editor = nav.makeEntry("Any");
  void nav.setRoot("root", [{ id: "stack", entries: [nav.makeEntry("Any", { channelId: "c1" })] }]);
  nav.showModal(editor);
  AppEventBus.emit("remove_tasks", { taskIds: ["c1"] });
  expect(alert).not.toHaveBeenCalled();
  for (let time = 0; time < 2; time++) {
    void nav.dismissModal(editor.id);
    expect(alert).toHaveBeenCalledTimes(1);
    nav.showModal(editor);
  }
  void nav.setRoot("root", [{ id: "stack", entries: [nav.makeEntry("Any")] }]);
});

test("a tapped notification opens its channel unless the app is in use already", async () => {
  const data = { enterprise_id: "e1", navigation: "Channel", channel_id: "c1" };
  onNotification(data);
  await settled();
  expect(helpers.gotoTargetTab).not.toHaveBeenCalled();
  enterState("background");
  onNotification(data);
  onNotification({ ...data, navigation: "Elsewhere" });
  await settled();
  expect(jest.mocked(helpers.goToScreenChannelInChannelList).mock.calls).toEqual([[{ channelId: "c1" }]]);
});

test("a return by a notification does not reload the app for a new time zone", () => {
  enterState("background");
  onNotification({ enterprise_id: "e1" });
  jest.mocked(reloadOnTimeZoneChange).mockClear();
  enterState("active");
  expect(reloadOnTimeZoneChange).not.toHaveBeenCalled();
  enterState("background");
  enterState("active");
  expect(reloadOnTimeZoneChange).toHaveBeenCalledTimes(1);
});

test("an invitation is shown only while the app is in use", () => {
  AppEventBus.emit("RECEIVED_QEL_INVITE", { invite: {} as Invite });
  enterState("background");
  AppEventBus.emit("RECEIVED_QEL_INVITE", { invite: {} as Invite });
  expect(helpers.showInvite).toHaveBeenCalledTimes(1);
});

test.each([
  [4999, false],
  [5000, true],
])("a managed phone that was away for %i ms asks for the passcode: %s", async (away, asks) => {
  Object.assign(ManagedConfigHandler, { enabled: true, inAppPinCode: true });
  const authenticate = jest.spyOn(ManagedConfigHandler, "handleAuthentication").mockResolvedValue(true);
  const now = jest.spyOn(Date, "now").mockReturnValue(1_000_000);
  enterState("background");
  now.mockReturnValue(1_000_000 + away);
  enterState("active");
  expect(authenticate.mock.calls).toEqual([[asks]]);
  now.mockRestore();
  await settled();
  enterState("inactive");
  enterState("active");
  expect(authenticate).toHaveBeenCalledTimes(1);
  Object.assign(ManagedConfigHandler, { enabled: false });
});

test("a request that is refused because the session has ended signs the user out", async () => {
  store.dispatch({ type: UserTypes.RECEIVED_ME, data: { id: "u1" } as User });
  Client1.setUrl("https://a.example");
  Client1.setToken("token");
  Client1.setCSRF("csrf");
  const text = async () => JSON.stringify({ id: "expired", status_code: 401 });
  const refusal = { ok: false, headers: new Headers(), text, url: "" } as Response;
  const request = jest.spyOn(globalThis, "fetch").mockResolvedValue(refusal);
  await Client1.doFetch("https://a.example/api/v1/posts").catch(() => {});
  await settled();
  expect(jest.mocked(alert).mock.calls).toEqual([["登录已失效，请重新登录"]]);
  request.mockRestore();
});

test("a logout removes the session before the restart, even if the cookies cannot be cleared", async () => {
  await setItem("@currentServerUrl", "https://a.example");
  await setAppCredentials("device", "u1", "token", "csrf", "https://a.example");
  await getAppCredentials();
  let left: unknown;
  launchApp.mockImplementationOnce(async () => void (left = await readAppCredentials()));
  signOutLocally(store.dispatch);
  await settled();
  expect(launchApp.mock.calls).toEqual([[]]);
  expect(left).toBeNull();
});
