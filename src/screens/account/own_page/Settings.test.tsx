import "react-native-gesture-handler/jestSetup";
import { act, fireEvent, screen } from "@testing-library/react-native";

import { deleteFileCache } from "@/actions/messaging/files/cache";
import { checkoutEnterprise as switchEnterprise } from "@/actions/organisation/enterprises";
import { Client1 } from "@/client/client1";
import { UserClient } from "@/client/routes/account";
import { EnterpriseClient } from "@/client/routes/organisation";
import { EnterpriseTypes } from "@/constants/actionTypes";
import { alert } from "@/navigation/alert";
import { showOperateResult } from "@/navigation/helpers";
import type { EnterpriseInfo } from "@/records/organisation";
import { checkoutEnterprise } from "@/store/enterprise/actions";
import { getMyEnterprises } from "@/store/enterprise/selectors";
import { receivedGroupPendingIds, receivedPosts } from "@/store/posts/actions";
import type { StoredPost } from "@/store/posts/types";
import { until, wait } from "@/testing/connectToEvents";
import { makeStore, renderWithStore } from "@/testing/store";

import Settings from "./Settings";

// Shortens the delays of the retries.
jest.mock("@/constants/general", () => ({ ...jest.requireActual("@/constants/general"), SECOND: 20 }));
jest.mock("@/common/preventDoubleTap", () => ({ preventDoubleTap: (handler: unknown) => handler }));
jest.mock("@/navigation/alert", () => ({ alert: jest.fn() }));
jest.mock("@/navigation/helpers", () => ({ showOperateResult: jest.fn() }));
jest.mock("@/actions/messaging/files/cache");
const ping = jest.spyOn(Client1, "ping");
// A failure would be retried, even after the last test.
const loadUser = jest.spyOn(UserClient, "getUserBySession").mockReturnValue(new Promise(() => {}));
beforeEach(() => jest.mocked(showOperateResult).mockClear());

const offline = new Error("offline");

function open() {
  const store = makeStore();
  const company = { id: "a", full_name: "示例科技有限公司", create_at: 1 } as EnterpriseInfo;
  store.dispatch({ type: EnterpriseTypes.RECEIVED_MY_ENTERPRISE_LIST, data: [company] });
  store.dispatch(checkoutEnterprise("a"));
  renderWithStore(<Settings />, store);
  return store;
}

test.each([
  ["an error without a connection, and nothing is cleared", offline, undefined, [false, "请稍后重试"], 1],
  ["an error if files could not be deleted", undefined, offline, [false, "请稍后重试"], 1],
  ["success when everything is cleared", undefined, undefined, [true, "清理缓存成功"], 0],
])(
  "clearing the cache reports its result: %s",
  async (_, pingError, deletionError, answer, companiesLeft) => {
    if (pingError) ping.mockRejectedValueOnce(pingError);
    else ping.mockResolvedValueOnce({ status: "OK" });
    if (deletionError) jest.mocked(deleteFileCache).mockRejectedValueOnce(deletionError);

    const store = open();
    await act(async () => fireEvent.press(screen.getByText("清理缓存")));

    expect(showOperateResult).toHaveBeenLastCalledWith(...answer);
    expect(getMyEnterprises(store.getState())).toHaveLength(companiesLeft);
    // The row stays while the company is reloaded.
    expect(screen.getByText(/“示例科技有限公司”/)).toBeTruthy();
  },
);

test("after the cache is cleared, the user is requested until this succeeds, but not during a switch of the company", async () => {
  ping.mockResolvedValueOnce({ status: "OK" });
  let refuse = (_: Error) => {};
  const firstResponse = new Promise<never>((_, reject) => (refuse = reject));
  loadUser.mockClear().mockReturnValueOnce(firstResponse);
  const store = open();
  await act(async () => fireEvent.press(screen.getByText("清理缓存")));

  let endSwitch = (_: Error) => {};
  const update = new Promise<never>((_, reject) => (endSwitch = reject));
  jest.spyOn(EnterpriseClient, "updateLastEnterprise").mockReturnValueOnce(update);
  const switching = store.dispatch(switchEnterprise("b"));
  refuse(offline);
  await act(() => wait(200));
  expect(loadUser).toHaveBeenCalledTimes(1);

  endSwitch(offline);
  await switching;
  await act(() => until(() => loadUser.mock.calls.length === 2));
});

test("a failed sign-out shows an error", async () => {
  jest.spyOn(UserClient, "logout").mockRejectedValueOnce(offline);
  open();
  await act(async () => fireEvent.press(screen.getByText("退出登录")));
  expect(showOperateResult).toHaveBeenLastCalledWith(false, "请稍后重试");
});

test("a sign-out with unsent messages asks for confirmation", async () => {
  const logout = jest.spyOn(UserClient, "logout").mockRejectedValue(offline);
  logout.mockClear();
  const store = open();
  store.dispatch(receivedPosts([{ id: -1, channel_id: "c" } as StoredPost], ""));
  store.dispatch(receivedGroupPendingIds({ id: "group", pending_ids: [-1] }));
  const answer = async (text: string) => {
    await act(async () => fireEvent.press(screen.getByText("退出登录")));
    const [, , buttons = []] = jest.mocked(alert).mock.lastCall!;
    await act(async () => buttons.find((button) => button.text === text)!.onPress!());
  };
  await answer("取消");
  expect(logout).not.toHaveBeenCalled();
  await answer("退出登录");
  expect(logout).toHaveBeenCalledTimes(1);
});
