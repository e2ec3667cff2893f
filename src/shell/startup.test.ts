import { checkoutEnterprise } from "@/actions/organisation/enterprises";
import { loadMe } from "@/actions/session/signIn";
import { Client1 } from "@/client/client1";
import type { AppCredentials } from "@/client/storedSession";
import type { RequestError, Result } from "@/common/result";
import { EnterpriseTypes, UserTypes } from "@/constants/actionTypes";
import { AppConfig } from "@/constants/appConfig";
import * as helpers from "@/navigation/helpers";
import type { EnterpriseInfo, Invite, User } from "@/records/organisation";
import { configureStore } from "@/store/configureStore";
import { checkoutEnterprise as enter } from "@/store/enterprise/actions";
import { getCurrentUserId } from "@/store/users/selectors";
import { setServerUrl } from "@/store/views/actions";
import { getServerUrl } from "@/store/views/selectors";

import { ManagedConfigHandler } from "./managedConfiguration";
import { resetPagesAndInit } from "./startup";

jest.mock("@/navigation/helpers");
jest.mock("@/actions/session/signIn", () => ({ loadMe: jest.fn() }));
jest.mock("@/actions/organisation/enterprises", () => ({
  checkoutEnterprise: jest.fn(),
  isSwitchingEnterprise: () => false,
}));
jest.mock("@/actions/messaging/channels", () => ({
  loadChannelIfNeed: (id: string) => async () => (id === "7" ? { data: {} } : { error: new Error() }),
}));
jest.mock("@/client/configureNetworkClient", () => ({ configureNetworkClient: async () => {} }));

const storage = {
  getItem: async () => null,
  setItem: async () => {},
  removeItem: async () => {},
  getKeys: async () => [],
};
const { store, persistor } = configureStore(storage);
const credentials = {} as AppCredentials;
const failure = (status_code?: number) => ({
  error: Object.assign(new Error(), status_code && { status_code, server_error_id: "ended" }) as RequestError,
});

/** Mocks the loading of the user, which stores the user's enterprises, the current one and the invitations. */
function userLoadGives(
  result: Result<true>,
  ids: string[] = [],
  current = "",
  invites: Partial<Invite>[] = [],
) {
  jest.mocked(loadMe).mockReturnValue(async (dispatch) => {
    dispatch({ type: UserTypes.RECEIVED_ME, data: { id: "u1" } as User });
    const data = ids.map((id, i) => ({ id, create_at: i }) as EnterpriseInfo);
    dispatch({ type: EnterpriseTypes.RECEIVED_MY_ENTERPRISE_LIST, data });
    dispatch({ type: UserTypes.RECEIVED_INVITE_LIST, data: invites as Invite[] });
    dispatch(enter(current));
    return result;
  });
}

const settled = () => new Promise((resolve) => setTimeout(resolve, 20));

/** Starts the app and returns what was shown, in order. */
async function start(launchProps?: Record<string, unknown>) {
  Client1.setToken("token");
  await resetPagesAndInit(store, credentials, launchProps);
  await settled();
  return calls();
}

const calls = () =>
  Object.entries(jest.mocked(helpers))
    .flatMap(([name, helper]) =>
      jest.isMockFunction(helper)
        ? helper.mock.calls.map((args, i) => ({
            text: [name, ...args],
            at: helper.mock.invocationCallOrder[i]!,
          }))
        : [],
    )
    .sort((one, other) => one.at - other.at)
    .map(({ text }) =>
      text.map((part) => (typeof part === "string" ? part : JSON.stringify(part))).join(" "),
    );

// No timer may outlive the tests.
afterAll(() => persistor.flush());

beforeEach(() => {
  jest.clearAllMocks();
  jest.mocked(checkoutEnterprise).mockImplementation((id) => async (dispatch) => {
    dispatch(enter(id));
    return { data: true };
  });
});

const tabs = "resetToChannelList";
const channel = [
  "dismissAllModals",
  "gotoTargetTab CHANNEL_TAB",
  'goToScreenChannelInChannelList {"channelId":"7"}',
];
const ok: Result<true> = { data: true };

test.each([
  ["no network", failure(), ["e1"], "e1", undefined, ["resetToNoConnection {}"]],
  ["no company", ok, [], "", undefined, ["resetToCompleteEnterprise"]],
  ["a company", ok, ["e1"], "e1", undefined, [tabs]],
  ["companies, but none entered yet", ok, ["e1", "e2"], "", undefined, [tabs]],
  ["a tapped notification", ok, ["e1"], "e1", { page: "Channel", channel_id: 7 }, [tabs, ...channel]],
  ["a notification of a channel that is gone", ok, ["e1"], "e1", { page: "Channel", channel_id: 8 }, [tabs]],
  ["a notification without a page", ok, ["e1"], "e1", { page: "", channel_id: 7 }, [tabs]],
] as const)(
  "a start with %s shows the right screen",
  async (_, result, ids, current, launchProps, expected) => {
    userLoadGives(result, [...ids], current);
    expect(await start(launchProps)).toEqual(expected);
  },
);

test("a notification of another enterprise enters it first, and an invitation is shown last", async () => {
  userLoadGives(ok, ["e1", "e2"], "e1", [{ invite_id: "i1" }]);
  const launchProps = { page: "Channel", enterprise_id: "e2", channel_id: "7" };
  expect(await start(launchProps)).toEqual([tabs, tabs, ...channel, "showInvite"]);
  expect(checkoutEnterprise).toHaveBeenCalledWith("e2");

  jest.clearAllMocks();
  jest.mocked(checkoutEnterprise).mockReturnValue(async () => failure());
  expect(await start(launchProps)).toEqual([tabs, "showInvite"]);
});

test("requests and pictures use the session's server, else the managed one", async () => {
  const servers = () => [Client1.getUrl(), getServerUrl(store.getState())];
  const { DefaultServerUrl } = AppConfig;
  store.dispatch(setServerUrl("https://earlier.example"));
  await resetPagesAndInit(store);
  expect(servers()).toEqual([DefaultServerUrl, DefaultServerUrl]);

  ManagedConfigHandler.emmServerUrl = "https://managed.example";
  await resetPagesAndInit(store);
  expect(servers()).toEqual(["https://managed.example", "https://managed.example"]);

  Client1.setUrl("https://session.example");
  userLoadGives(ok, ["e1"], "e1");
  await start();
  expect(servers()).toEqual(["https://session.example", "https://session.example"]);
  ManagedConfigHandler.emmServerUrl = null;
});

test("a refused session is signed out without opening a screen", async () => {
  userLoadGives(failure(401));
  expect(await start()).toEqual([]);
  expect([Client1.getToken(), getCurrentUserId(store.getState())]).toEqual(["", ""]);
});

test("a retry continues a start that failed without a network", async () => {
  userLoadGives(failure());
  await start();
  const [{ retry }] = jest.mocked(helpers.resetToNoConnection).mock.lastCall!;
  expect(await retry()).toHaveProperty("error");
  expect(helpers.resetToNoConnection).toHaveBeenCalledTimes(1);
  userLoadGives(ok, ["e1"], "e1");
  expect(await retry()).toEqual(ok);
  expect(calls()).toEqual(["resetToNoConnection {}", tabs]);
});

test("a new sign-in ends the retries of the stored session", async () => {
  userLoadGives(failure());
  await start();
  const [{ retry, signInAgain }] = jest.mocked(helpers.resetToNoConnection).mock.lastCall!;
  userLoadGives(ok, ["e1"], "e1");
  const late = retry();
  signInAgain();
  await late;
  await settled();
  expect(Client1.getToken()).toBe("");
  expect(calls()).toEqual(["resetToNoConnection {}", "resetToLogin"]);
});

test("a start overtaken by a logout or a newer start shows nothing", async () => {
  let finish = () => {};
  jest.mocked(loadMe).mockReturnValue(() => new Promise((resolve) => (finish = () => resolve(ok))));
  await start();
  const finishFirst = finish;
  Client1.setToken("");
  finishFirst();
  await settled();
  expect(calls()).toEqual([]);

  await start();
  const finishSecond = finish;
  await resetPagesAndInit(store);
  finishSecond();
  await settled();
  expect(calls()).toEqual(["resetToLogin"]);
});
