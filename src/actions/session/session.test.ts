import { Client1 } from "@/client/client1";
import { getAppCredentials, readAppCredentials, removeAppCredentials } from "@/client/storedSession";
import { SMSType } from "@/constants/general";
import * as dialogs from "@/navigation/alert";
import * as http from "@/platform/http";
import * as notifications from "@/platform/notifications";
import { getCurrentEnterpriseId, getMyEnterprises } from "@/store/enterprise/selectors";
import { getConfig, getDeviceToken } from "@/store/general/selectors";
import type { AppStore } from "@/store/types";
import { getCurrentUser, getCurrentUserId, getFirstInvite } from "@/store/users/selectors";
import { handlePostDraftChanged } from "@/store/views/actions";
import { getChannelDraft } from "@/store/views/selectors";
import { connectToService } from "@/testing/connectToService";

import * as account from "./account";
import { forceLogout, expectSessionEnd } from "./forceLogout";
import { getClientConfig, getPing, setDeviceToken } from "./general";
import * as signIn from "./signIn";
import { createPendingPosts } from "../messaging/pendingPosts";

let service: Awaited<ReturnType<typeof connectToService>>;
let store: AppStore;
let url: string;

beforeAll(async () => {
  service = await connectToService();
  url = Client1.getUrl();
});
afterAll(() => service.close());
// Silenced because the service prints the codes that it sends.
jest.spyOn(console, "log").mockImplementation();
beforeEach(async () => {
  await service.dev("POST /reset", { seed: "small" });
  await removeAppCredentials();
  // A forced sign-out also clears the server's URL.
  Client1.setUrl(url);
  store = service.makeStore();
});

const [wangwu, newPhone] = ["13800000001", "13911112222"];
const codeFor = async (phone: string) => (await service.dev<{ code: string }>(`GET /sms/${phone}`)).code;
const refusal = (id: string) => ({ error: expect.objectContaining({ server_error_id: id }) });

test("a password sign-in enters an enterprise, survives a restart and ends with the sign-out", async () => {
  expect(await store.dispatch(signIn.login(wangwu, "wrong"))).toEqual(refusal("invalid_password"));
  expect(Client1.getToken()).toBe("");

  expect(await store.dispatch(signIn.login(wangwu, "demo1234"))).toEqual({ data: true });
  expect(getCurrentUser(store.getState())?.phone).toBe(wangwu);
  expect(getMyEnterprises(store.getState()).map(({ id }) => id)).toContain(
    getCurrentEnterpriseId(store.getState()),
  );
  expect(getConfig(store.getState()).SiteName).toBe("Wendro");

  await store.dispatch(signIn.handleSuccessfulLogin("device"));
  const token = Client1.getToken();
  Client1.setToken("");
  Client1.setCSRF(null);
  expect(await getAppCredentials()).toMatchObject({
    token,
    deviceToken: "device",
    userId: Client1.getUserId(),
  });
  expect(await store.dispatch(signIn.loadMe())).toEqual({ data: true });

  expect(await store.dispatch(signIn.logout())).toEqual({ data: true });
  expect(getCurrentUserId(store.getState())).toBe("");
  expect(await store.dispatch(signIn.loadMe())).toEqual(refusal("api.context.session_expired.app_error"));
});

test("a new push token replaces the former one, unless the phone cannot use its push service now", async () => {
  store.dispatch(setDeviceToken("former"));
  for (const token of ["new", null]) {
    jest.spyOn(notifications, "getPushToken").mockResolvedValue(token);
    await store.dispatch(account.renewDeviceToken());
    expect(getDeviceToken(store.getState())).toMatch(/:new$/);
  }
});

test("an enterprise is entered even when the response to the switch is empty", async () => {
  await service.dev("POST /rules", { method: "PUT", path: "/users/last_enterprise/*", body: null });
  expect(await store.dispatch(signIn.login(wangwu, "demo1234"))).toEqual({ data: true });
  expect(getCurrentEnterpriseId(store.getState())).not.toBe("");
});

test.each([[{}], [[null]]])("a malformed list of enterprises (%j) fails the load", async (body) => {
  await store.dispatch(signIn.login(wangwu, "demo1234"));
  const enterprises = getMyEnterprises(store.getState());
  await service.dev("POST /rules", { method: "GET", path: "/enterprises", body });
  const { error } = await store.dispatch(signIn.loadMe());
  expect(error).toBeInstanceOf(TypeError);
  expect(getCurrentEnterpriseId(store.getState())).toBe(enterprises[0]!.id);
});

test("a user signs in with a verification code", async () => {
  await store.dispatch(signIn.getVerifyCode(wangwu, SMSType.SignInPre));
  const body = { phone: wangwu, verify_code: await codeFor(wangwu) };
  expect(await store.dispatch(signIn.loginPre({ ...body, verify_code: "0" }))).toEqual(
    refusal("invalid_verify_code"),
  );
  expect(await store.dispatch(signIn.loginPre(body))).toMatchObject({ data: { phone: wangwu } });
  expect(await store.dispatch(signIn.loadMe())).toEqual({ data: true });
  expect(getCurrentUser(store.getState())?.phone).toBe(wangwu);
});

test.each([false, true])(
  "a draft is kept for its own user only (signed out in between: %s)",
  async (signedOut) => {
    await store.dispatch(signIn.login(wangwu, "demo1234"));
    const draft = { message: "private", mentionIds: new Set<string>(), membersMap: {} };
    store.dispatch(handlePostDraftChanged("channel", draft));
    if (signedOut) await store.dispatch(signIn.logout());
    await store.dispatch(signIn.login(wangwu, "demo1234"));
    expect(getChannelDraft(store.getState(), "channel")).toEqual(draft);

    if (signedOut) await store.dispatch(signIn.logout());
    await store.dispatch(signIn.login("13800000002", "demo1234"));
    expect(getCurrentUser(store.getState())?.phone).toBe("13800000002");
    expect(getChannelDraft(store.getState(), "channel").message).toBe("");
  },
);

test("a newly registered user has no enterprise", async () => {
  expect(await store.dispatch(signIn.isSigned(newPhone))).toEqual({ data: { signed: false } });
  await store.dispatch(signIn.getVerifyCode(newPhone, SMSType.SignUp));
  const code = await codeFor(newPhone);
  expect(await store.dispatch(signIn.register(newPhone, "secret123", code))).toEqual({
    data: { signed: false },
  });
  expect(await store.dispatch(signIn.loadMe())).toEqual({ data: true });
  expect(getCurrentEnterpriseId(store.getState())).toBe("");
});

test("a WeChat identity signs in directly once it is bound to a phone number", async () => {
  const { data: stranger } = await store.dispatch(signIn.getWechatUserinfo("someone", "device"));
  expect([stranger?.id, Client1.getToken()]).toEqual(["", ""]);
  await store.dispatch(signIn.getVerifyCode(wangwu, SMSType.BindingPhone));
  const identity = { id: stranger!.props.user_openid_id!, device_id: "device" };
  const bound = await store.dispatch(
    signIn.bindUser({ ...identity, phone: wangwu, verify_code: await codeFor(wangwu) }),
  );
  expect(bound.data?.phone).toBe(wangwu);
  expect((await store.dispatch(signIn.getWechatUserinfo("someone", "device"))).data?.id).toBe(bound.data?.id);
});

test("a user can reset and change the password and replace the phone number", async () => {
  await store.dispatch(signIn.getVerifyCode(wangwu, SMSType.PasswordChange));
  await store.dispatch(account.resetPasswordByPhone(wangwu, "reset1234", await codeFor(wangwu)));
  await store.dispatch(signIn.login(wangwu, "reset1234"));
  expect(await store.dispatch(account.verifyPassword("demo1234"))).toEqual(refusal("invalid_password"));
  expect(await store.dispatch(account.changePassword("reset1234", "reset1234"))).toEqual(
    refusal("invalid_same_password"),
  );
  expect(await store.dispatch(account.changePassword("reset1234", "changed123"))).toHaveProperty("data");

  await store.dispatch(signIn.getVerifyCode(newPhone, SMSType.PhoneChange));
  await store.dispatch(account.replacePhone(newPhone, await codeFor(newPhone)));
  expect(await store.dispatch(signIn.login(newPhone, "changed123"))).toEqual({ data: true });
});

test("a closed account cannot sign in", async () => {
  const phone = "13800000002";
  await store.dispatch(signIn.login(phone, "demo1234"));
  await store.dispatch(signIn.getVerifyCode(phone, SMSType.IdentityValidation));
  const code = await codeFor(phone);
  expect(await store.dispatch(account.verifyUser(code))).toHaveProperty("data");
  expect(await store.dispatch(account.cancelUser(code))).toHaveProperty("data");
  expect(await store.dispatch(signIn.login(phone, "demo1234"))).toEqual(refusal("invalid_phone"));
});

test("an invitation can be answered only once", async () => {
  await service.dev("POST /reset", { seed: "demo" });
  const invited = "13800000006";
  await store.dispatch(signIn.login(invited, "demo1234"));
  const { id, enterprise_id } = getFirstInvite(store.getState())!;
  expect(await store.dispatch(account.dealInvite(id, "accepted"))).toEqual({ data: { status: "OK" } });
  expect(await store.dispatch(account.dealInvite(id, "accepted"))).toEqual(refusal("is_replied"));
  await store.dispatch(signIn.loadMe());
  expect(getFirstInvite(store.getState())?.id).not.toBe(id);
  expect(getMyEnterprises(store.getState()).map((enterprise) => enterprise.id)).toContain(enterprise_id);
});

test("a session ended by the service signs the user out, an unreachable service does not", async () => {
  await store.dispatch(signIn.login(wangwu, "demo1234"));
  await service.dev("POST /rules", { path: "/users/logout", drop: true });
  expect(await store.dispatch(signIn.logout())).toHaveProperty("error");
  await service.dev("POST /rules", { path: "/config/client", drop: true });
  expect(await store.dispatch(getClientConfig())).toHaveProperty("error");
  await service.dev("POST /rules", { path: "/system/ping", status: 503 });
  expect(await store.dispatch(getPing())).toHaveProperty("error.intl.id", "mobile.server_ping_failed");
  expect(getCurrentUserId(store.getState())).not.toBe("");

  const draft = { message: "half a line", mentionIds: new Set<string>(), membersMap: {} };
  store.dispatch(handlePostDraftChanged("channel", draft));
  for (const message of ["first", "second"]) store.dispatch(createPendingPosts("channel", { message }));
  await service.dev("DELETE /session", { token: Client1.getToken() });
  expect(await store.dispatch(getClientConfig())).toHaveProperty("error");
  expect([getCurrentUserId(store.getState()), Client1.getToken()]).toEqual(["", ""]);
  expect(getChannelDraft(store.getState(), "channel").message).toBe("first\nsecond\nhalf a line");
});

test("a sign-out succeeds after the service has ended the session", async () => {
  await store.dispatch(signIn.login(wangwu, "demo1234"));
  await service.dev("DELETE /session", { token: Client1.getToken() });
  expect(await store.dispatch(signIn.logout())).toEqual({ data: true });
  expect(getCurrentUserId(store.getState())).toBe("");
});

test("a slow sign-out does not report that the session has ended", async () => {
  await store.dispatch(signIn.login(wangwu, "demo1234"));
  const alert = jest.spyOn(dialogs, "alert");
  await service.dev("POST /rules", { path: "/users/logout", hold: "logout" });
  const signOut = store.dispatch(signIn.logout());
  await service.waitForRequests("/users/logout");
  expect(await store.dispatch(getClientConfig())).toHaveProperty("error.status_code", 401);
  await service.dev("POST /rules/logout/release");
  expect(await signOut).toEqual({ data: true });
  expect(alert).not.toHaveBeenCalled();
});

test("a refused token that was renewed in the meantime does not end the session", async () => {
  await store.dispatch(signIn.login(wangwu, "demo1234"));
  const send = jest.spyOn(http, "sendRequest").mockImplementationOnce(async () => {
    send.mockResolvedValueOnce({ ok: true, headers: { token: "renewed" }, text: "{}", url });
    await Client1.ping();
    return { ok: false, headers: {}, text: '{"id":"expired","status_code":401}', url };
  });
  expect(await store.dispatch(getClientConfig())).toHaveProperty("error.status_code", 401);
  send.mockRestore();
  expect(getCurrentUser(store.getState())?.phone).toBe(wangwu);
});

test("a sign-in fails when the enterprises cannot be loaded", async () => {
  await service.dev("POST /rules", { path: "/enterprises", status: 500 });
  expect(await store.dispatch(signIn.login(wangwu, "demo1234"))).toEqual(refusal("dev_rule"));
});

test("a user profile that arrives after the sign-out is dropped", async () => {
  await store.dispatch(signIn.login(wangwu, "demo1234"));
  await service.dev("POST /rules", { path: "/users", hold: "user" });
  const late = store.dispatch(signIn.loadMe());
  // Gives the service time to answer before the session ends.
  await new Promise((resolve) => setTimeout(resolve, 50));
  await store.dispatch(signIn.logout());
  await removeAppCredentials();
  await service.dev("POST /rules/user/release");
  expect(await late).toHaveProperty("error.message", "The session has ended.");
  expect(getCurrentUserId(store.getState())).toBe("");
  expect(await readAppCredentials()).toBeNull();
});

describe("a late response from the previous session", () => {
  const lisi = "13800000002";
  const signOut = () => store.dispatch(signIn.logout());

  test.each([
    ["to the sign-out", "/users/logout", signOut],
    ["to a refused request", "/config/client", () => store.dispatch(getClientConfig())],
  ])("%s does not sign out the new user", async (_, path, ask) => {
    await store.dispatch(signIn.login(wangwu, "demo1234"));
    if (ask !== signOut) await service.dev("DELETE /session", { token: Client1.getToken() });
    await service.dev("POST /rules", { path, hold: "late" });
    const earlierRequests = await service.dev<unknown[]>(`GET /requests?path=${path}`);
    const late = ask();
    // The request must have arrived, because the next sign-in sends the same one, which would be held instead.
    await service.waitForRequests(path, earlierRequests.length + 1);
    await store.dispatch(signIn.login(lisi, "demo1234"));
    await store.dispatch(signIn.handleSuccessfulLogin());
    await service.dev("POST /rules/late/release");
    await late;
    expect(getCurrentUser(store.getState())?.phone).toBe(lisi);
    expect((await readAppCredentials())?.token).toBe(Client1.getToken());
  });
});

test("a certificate error page does not end the session", async () => {
  await store.dispatch(signIn.login(wangwu, "demo1234"));
  const send = jest.spyOn(http, "sendRequest");
  send.mockResolvedValueOnce({ ok: false, headers: {}, text: "<h1>Invalid SSL certificate", url });
  expect(await store.dispatch(getClientConfig())).toHaveProperty("error.status_code", 401);
  send.mockRestore();
  expect(getCurrentUser(store.getState())?.phone).toBe(wangwu);
});

test("a renewed token is stored for the same session", async () => {
  await store.dispatch(signIn.login(wangwu, "demo1234"));
  await store.dispatch(signIn.handleSuccessfulLogin("device"));
  const renewed = await service.dev<{ token: string; csrf: string; user_id: string }>("POST /session", {
    phone: wangwu,
  });
  const send = jest.spyOn(http, "sendRequest").mockImplementationOnce(async (...request) => {
    const response = await jest.requireActual<typeof http>("@/platform/http").sendRequest(...request);
    const headers = { token: renewed.token, "user-id": renewed.user_id, "x-csrf-token": renewed.csrf };
    return { ...response, headers };
  });
  expect(await store.dispatch(signIn.loadMe())).toEqual({ data: true });
  send.mockRestore();
  expect(await readAppCredentials()).toMatchObject({ token: renewed.token, deviceToken: "device" });
  await removeAppCredentials();
  expect(await readAppCredentials()).toBeNull();
});

test("a password change keeps the user signed in although the old session ends", async () => {
  await store.dispatch(signIn.login(wangwu, "demo1234"));
  const former = Client1.getSession();
  await expectSessionEnd(async () => {
    await service.dev("DELETE /session", { token: Client1.getToken() });
    forceLogout(store.dispatch, former);
    await store.dispatch(signIn.login(wangwu, "demo1234"));
  });
  expect(getCurrentUser(store.getState())?.phone).toBe(wangwu);
  expect(Client1.getToken()).not.toBe("");
});
