import "react-native-gesture-handler/jestSetup";

import { act, fireEvent, render, screen, waitFor } from "@testing-library/react-native";
import type { PropsWithChildren } from "react";
import { Provider } from "react-redux";

import { forceLogout } from "@/actions/session/forceLogout";
import { getVerifyCode, loginPre } from "@/actions/session/signIn";
import { Client1 } from "@/client/client1";
import { UserClient } from "@/client/routes/account";
import { readAppCredentials, removeAppCredentials } from "@/client/storedSession";
import { GeneralTypes } from "@/constants/actionTypes";
import { SMSType } from "@/constants/general";
import { IntlProvider } from "@/i18n/IntlProvider";
import { alert } from "@/navigation/alert";
import * as helpers from "@/navigation/helpers";
import { provideScreens } from "@/navigation/nav";
import { NavHost } from "@/navigation/NavHost";
import { Text } from "@/platform/text";
import { getCurrentEnterprise } from "@/store/enterprise/selectors";
import { getConfig } from "@/store/general/selectors";
import { useSelector } from "@/store/hooks";
import type { AppStore } from "@/store/types";
import { getCurrentLocale, getCurrentUser, getCurrentUserId } from "@/store/users/selectors";
import { connectToService } from "@/testing/connectToService";

import Login from "./Login";

jest.mock("@/common/preventDoubleTap", () => ({ preventDoubleTap: (handler: unknown) => handler }));
jest.mock("@/navigation/alert", () => ({ alert: jest.fn() }));
jest.mock("@/platform/deviceInfo", () => ({
  ...jest.requireActual<object>("@/platform/deviceInfo"),
  appVersion: "1.0.0",
}));

const [lisi, hanmeimei, wuer, newPhone] = ["13800000002", "13800000003", "13800000006", "13911112222"];
const password = "demo1234";

let service: Awaited<ReturnType<typeof connectToService>>;
let store: AppStore;

const Localised = ({ children }: PropsWithChildren) => (
  <IntlProvider locale={useSelector(getCurrentLocale)}>{children}</IntlProvider>
);

beforeAll(async () => {
  // The service prints the codes that it sends.
  jest.spyOn(console, "log").mockImplementation();
  service = await connectToService();
  const others = ["Collaboration", "Objective", "ChannelList", "WebPagePerf", "PersonalInformation"];
  provideScreens(
    {
      Login: async () => ({ default: Login }),
      ...Object.fromEntries(
        [...others, "CompleteEnterprise", "UpdateNotice"].map((name) => [
          name,
          async () => ({ default: () => <Text>{name}</Text> }),
        ]),
      ),
    },
    ({ children }) => (
      <Provider store={store}>
        <Localised>{children}</Localised>
      </Provider>
    ),
    (error) => {
      throw error;
    },
  );
});
afterAll(() => service.close());

beforeEach(async () => {
  jest.mocked(alert).mockReset();
  await service.dev("POST /reset", { seed: "demo" });
  await removeAppCredentials();
  store = service.makeStore();
  void helpers.resetToLogin();
  render(<NavHost />);
  await screen.findByText("立即登录");
});

const field = (label: string) => screen.getAllByLabelText(label).at(-1)!;
const type = (label: string, text: string) => fireEvent.changeText(field(label), text);
const press = (text: string) => fireEvent.press(screen.getAllByText(text).at(-1)!);
const expectAlert = (text: string) => waitFor(() => expect(alert).toHaveBeenLastCalledWith(text));
const waitUntilGone = (text: string) => waitFor(() => expect(screen.queryAllByText(text).length).toBe(0));
const wait = (ms: number) => new Promise((resolve) => setTimeout(resolve, ms));
const sentCodes = async () => (await service.dev<unknown[]>("GET /requests?path=/users/sms/**")).length;

async function getCode(phone: string) {
  press("获取验证码");
  await screen.findByText("剩余60秒");
  return (await service.dev<{ code: string }>(`GET /sms/${phone}`)).code;
}

test("a user signs in by password after a wrong one was refused", async () => {
  type("手机", ` ${lisi} `);
  type("密码", "wrong1234");
  press("立即登录");
  await expectAlert("手机号或密码不正确");

  type("密码", password);
  press("立即登录");
  await screen.findByText("Collaboration");
  expect((await readAppCredentials())?.token).toBe(Client1.getToken());
});

test.each([
  ["the sign-in is answered", "/users/login", lisi, []],
  ["the user is loaded", "/users", lisi, []],
  ["the answer to an invitation has arrived", "/invites/*/accepted", wuer, ["示例科技"]],
])("a switch to the registration before %s ends the session of the sign-in", async (...row) => {
  const [, path, phone, questions] = row;
  jest.mocked(alert).mockImplementation((_title, _message, buttons) => buttons?.at(-1)?.onPress?.());
  await service.dev("POST /rules", { path, hold: "late" });
  type("手机", phone);
  type("密码", password);
  press("立即登录");
  await service.waitForRequests(path);
  press("注册");
  await screen.findByText("新用户注册");
  type("手机", newPhone);
  await act(async () => {
    await service.dev("POST /rules/late/release");
    await wait(100);
  });
  await waitFor(async () =>
    expect(await service.dev("GET /requests?path=/users/logout")).toMatchObject([{ status: 200 }]),
  );
  expect([Client1.getToken(), getCurrentUserId(store.getState())]).toEqual(["", ""]);
  expect(field("手机").props.value).toBe(newPhone);
  expect(jest.mocked(alert).mock.calls.map(([title]) => title)).toEqual(questions);
});

test("a sign-in code stays valid when the user could not be loaded", async () => {
  // The language of this account is English, so loading the user also remounts the screens.
  type("手机", hanmeimei);
  press("使用手机验证码登录");
  await screen.findByText("使用账号密码登录");
  type("验证码", await getCode(hanmeimei));
  await service.dev("POST /rules", { method: "GET", path: "/users", status: 500 });
  press("立即登录");
  await expectAlert("系统繁忙，请稍后再试");

  press("立即登录");
  await screen.findByText("Collaboration");
});

test("a sign-in code stays valid when an invitation can't be answered, which blocks the sign-in only once", async () => {
  jest.mocked(alert).mockImplementation((_title, _message, buttons) => buttons?.at(-1)?.onPress?.());
  press("使用手机验证码登录");
  await screen.findByText("使用账号密码登录");
  type("手机", wuer);
  type("验证码", await getCode(wuer));
  await service.dev("POST /rules", { method: "PUT", path: "/invites/**", status: 500 });
  press("立即登录");
  await expectAlert("处理邀请失败");
  const button = () => screen.getAllByRole("button", { name: "立即登录" }).at(-1);
  await waitFor(() => expect(button()).not.toBeBusy());
  await service.dev("POST /rules", { method: "PUT", path: "/invites/**", status: 500 });
  await service.dev("POST /rules", { method: "PUT", path: "/invites/**", status: 403 });
  press("立即登录");
  await screen.findByText("CompleteEnterprise");
});

test("a new user has to give consent, then sets up a company", async () => {
  press("注册");
  await screen.findByText("新用户注册");
  type("手机", lisi);
  press("获取验证码");
  await screen.findByText("手机号已注册，请直接登录");
  expect(await sentCodes()).toBe(0);

  type("手机", newPhone);
  type("验证码", await getCode(newPhone));
  type("密码", "secret123");
  expect(screen.getByRole("button", { name: "开始使用" })).toBeDisabled();
  fireEvent.press(screen.getByRole("checkbox"));
  press("开始使用");
  await screen.findByText("CompleteEnterprise");
});

test("a new user whose phone got an account meanwhile can register another phone", async () => {
  press("注册");
  await screen.findByText("新用户注册");
  type("手机", newPhone);
  const code = await getCode(newPhone);
  await store.dispatch(getVerifyCode(newPhone, SMSType.SignInPre));
  const { code: other } = await service.dev<{ code: string }>(`GET /sms/${newPhone}`);
  await store.dispatch(loginPre({ phone: newPhone, verify_code: other }));

  type("验证码", code);
  type("密码", "secret123");
  fireEvent.press(screen.getByRole("checkbox"));
  press("开始使用");
  await screen.findByText("账号确认");
  press("使用其他手机号注册");
  await waitUntilGone("账号确认");
  expect([field("手机").props.value, Client1.getToken()]).toEqual(["", ""]);
  await waitFor(async () =>
    expect(await service.dev("GET /requests?path=/users/logout")).toMatchObject([{ status: 200 }]),
  );
});

test("an invited user is asked about each company and enters the joined one", async () => {
  const answers = ["不加入", "加入"];
  jest.mocked(alert).mockImplementation((_title, _message, buttons) => {
    const answer = answers.shift();
    buttons?.find(({ text }) => text === answer)?.onPress?.();
  });
  type("手机", wuer);
  type("密码", password);
  press("立即登录");
  await screen.findByText("Collaboration");
  expect(jest.mocked(alert).mock.calls.map(([title]) => title)).toEqual(["示例科技", "远山设计"]);
  expect(getCurrentEnterprise(store.getState())?.short_name).toBe("远山设计");
});

test.each([
  ["忘记密码", "立即登录", lisi, "resetPasswordByPhone", "Collaboration"],
  ["注册", "开始使用", newPhone, "register", "CompleteEnterprise"],
] as const)(
  'a new password set at "%s" signs the user in even if the answer is lost',
  async (page, button, phone, method, next) => {
    press(page);
    await screen.findByText("密码必须至少8个字符，而且同时包含字母和数字。");
    type("手机", phone);
    type("验证码", await getCode(phone));
    type("密码", "secret123");
    if (page === "注册") fireEvent.press(screen.getByRole("checkbox"));
    const send = UserClient[method] as (...args: string[]) => Promise<never>;
    jest.spyOn(UserClient, method).mockImplementationOnce(async (...args) => {
      await send(...args);
      throw new Error("Received invalid response from the server.");
    });
    press(button);
    await screen.findByText(next);
    expect(alert).not.toHaveBeenCalled();
  },
);

async function openWhileSignedIn(viewName: "ModifyPhone" | "ForgotPassword") {
  await act(() => service.signIn(lisi, store));
  // Not awaited inside `act`, because the old screen is only removed after `act` has returned.
  act(() => void helpers.resetToChannelList());
  act(() => helpers.goToAssignScreen("Login", { viewName }));
}

test("a signed-in user changes the phone number and stays signed in", async () => {
  await openWhileSignedIn("ModifyPhone");
  await screen.findByText("更换手机");
  type("新手机", newPhone);
  type("验证码", await getCode(newPhone));
  press("确定");
  await waitUntilGone("更换手机");
  expect((await service.signIn(newPhone)).getState().entities.users.currentUserId).toBe(
    getCurrentUserId(store.getState()),
  );
});

test("a signed-in user resets the password and stays signed in, even if the old session ends first", async () => {
  await openWhileSignedIn("ForgotPassword");
  await screen.findByText("忘记密码");
  type("手机", lisi);
  type("验证码", await getCode(lisi));
  type("密码", "reset1234");
  const session = Client1.getSession();
  const reset = UserClient.resetPasswordByPhone;
  jest.spyOn(UserClient, "resetPasswordByPhone").mockImplementationOnce(async (...args) => {
    await reset(...args);
    forceLogout(store.dispatch, session);
    // The client must accept any response body here, because the response carries no data.
    return null as never;
  });
  press("立即登录");
  await waitUntilGone("忘记密码");
  expect(getCurrentUser(store.getState())?.phone).toBe(lisi);
  expect((await readAppCredentials())?.token).toBe(Client1.getToken());
  expect(alert).not.toHaveBeenCalled();
});

test("an outdated app is stopped at the sign-in, not while the user is signed in", async () => {
  await openWhileSignedIn("ForgotPassword");
  await screen.findByText("忘记密码");
  const data = { ...getConfig(store.getState()), IosLatestVersion: "99.0.0" };
  act(() => void store.dispatch({ type: GeneralTypes.CLIENT_CONFIG_RECEIVED, data }));
  expect(screen.queryByText("UpdateNotice")).toBeNull();
  act(() => void helpers.resetToLogin());
  await screen.findByText("UpdateNotice");
});
