import { act, fireEvent, render, screen } from "@testing-library/react-native";
import { Provider } from "react-redux";

import { checkoutEnterprise, createEnterprise } from "@/actions/messaging/enterprises";
import { logout } from "@/actions/session/signIn";
import type { RequestError } from "@/common/result";
import { alert } from "@/navigation/alert";
import { resetToChannelList } from "@/navigation/helpers";
import type { EnterpriseInfo } from "@/records/organisation";
import { addEnterprise } from "@/store/enterprise/actions";
import type { AppStore } from "@/store/types";
import { makeStore } from "@/testing/store";

import CompleteEnterprise from "./CompleteEnterprise";

jest.mock("@/realtime/NetworkIndicator", () => ({ NetworkIndicator: () => null }));
jest.mock("@/navigation/alert", () => ({ alert: jest.fn() }));
jest.mock("@/navigation/helpers", () => ({ resetToChannelList: jest.fn(async () => {}) }));
jest.mock("@/actions/session/signIn", () => {
  const done = () => jest.fn(() => async () => ({ data: true }));
  return { loadMe: done(), logout: done() };
});
jest.mock("@/actions/messaging/enterprises", () => {
  const done = () => jest.fn(() => async () => ({ data: true }));
  return { checkoutEnterprise: done(), createEnterprise: done(), getEnterprisesByUserId: done() };
});

const refusal = (id: string): RequestError => Object.assign(new Error(id), { server_error_id: id });
const company = (id: string, create_at: number) => addEnterprise({ id, create_at } as EnterpriseInfo);

let store: AppStore;
beforeEach(() => {
  jest.clearAllMocks();
  store = makeStore();
});

async function open() {
  render(
    <Provider store={store}>
      <CompleteEnterprise />
    </Provider>,
  );
  await act(async () => {});
}
const press = (text: string) => act(async () => fireEvent.press(screen.getByText(text)));
const type = (label: string, text: string) => fireEvent.changeText(screen.getByLabelText(label), text);
const answer = (text: string) =>
  act(async () => {
    const [, , buttons = []] = jest.mocked(alert).mock.lastCall!;
    buttons.find((button) => button.text === text)!.onPress?.();
  });

test("a company is sent only when all three names fit, and a refused one can be corrected", async () => {
  await open();
  expect(screen.queryAllByRole("alert")).toHaveLength(0);

  type("姓名", "吴");
  type("公司简称", "小店");
  expect(screen.getByText("姓名不能少于两个字")).toBeTruthy();
  type("姓名", "");
  expect(screen.getByText("请输入姓名")).toBeTruthy();
  type("姓名", "吴二");
  type("公司全称", "小店铺");
  await press("保存");
  expect(createEnterprise).not.toHaveBeenCalled();

  type("公司全称", "吴二的小店");
  jest.mocked(createEnterprise).mockReturnValueOnce(async () => ({ error: refusal("duplicate_full_name") }));
  fireEvent.press(screen.getByText("保存"));
  expect(screen.queryByText("保存")).toBeNull();
  await act(async () => {});
  expect(createEnterprise).toHaveBeenCalledTimes(1);
  expect(createEnterprise).toHaveBeenCalledWith({
    name: "吴二",
    full_name: "吴二的小店",
    short_name: "小店",
  });
  expect(alert).toHaveBeenCalledWith("公司信息完善失败", "公司名已存在，请更换其他名称");
  expect(resetToChannelList).not.toHaveBeenCalled();
  expect(screen.getByDisplayValue("吴二的小店")).toBeTruthy();
});

test("giving up signs out, unless a company has appeared meanwhile", async () => {
  await open();
  await press("取消");
  await answer("放弃");
  expect(logout).toHaveBeenCalledTimes(1);

  act(() => void store.dispatch(company("new", 1)));
  await answer("放弃");
  expect(logout).toHaveBeenCalledTimes(1);
  expect(checkoutEnterprise).toHaveBeenCalledWith("new");
  expect(resetToChannelList).toHaveBeenCalledTimes(1);
});

test("whoever has a company is taken into the oldest at once", async () => {
  store.dispatch(company("older", 1));
  store.dispatch(company("newer", 2));
  jest.mocked(checkoutEnterprise).mockReturnValueOnce(async () => ({ error: refusal("offline") }));
  await open();
  expect(checkoutEnterprise).toHaveBeenCalledWith("older");
  expect(resetToChannelList).not.toHaveBeenCalled();

  await press("取消");
  await answer("放弃");
  expect(resetToChannelList).toHaveBeenCalledTimes(1);
});
