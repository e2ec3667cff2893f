import "react-native-gesture-handler/jestSetup";

import { act, fireEvent, screen, waitFor } from "@testing-library/react-native";

import { getEnterprisesByUserId } from "@/actions/organisation/enterprises";
import { dealInvite } from "@/actions/session/account";
import { getDesktopOnline } from "@/actions/session/signIn";
import { Client1 } from "@/client/client1";
import { EnterpriseClient } from "@/client/routes/organisation";
import { alert } from "@/navigation/alert";
import { resetToChannelList, showInvite } from "@/navigation/helpers";
import { getCurrentEnterprise, getCurrentEnterpriseId } from "@/store/enterprise/selectors";
import type { AppStore } from "@/store/types";
import { removeInvite } from "@/store/users/actions";
import { getCurrentUserId, getInviteList } from "@/store/users/selectors";
import { connectToService } from "@/testing/connectToService";
import { renderWithStore } from "@/testing/store";

import CompleteEnterprise from "./CompleteEnterprise";

jest.mock("@/common/preventDoubleTap", () => ({ preventDoubleTap: (handler: unknown) => handler }));
jest.mock("@/realtime/NetworkIndicator", () => ({ NetworkIndicator: () => null }));
jest.mock("@/navigation/alert", () => ({ alert: jest.fn() }));
jest.mock("@/navigation/helpers");

const [founder, invited] = ["13800000005", "13800000006"];

let service: Awaited<ReturnType<typeof connectToService>>;
let store: AppStore;

beforeAll(async () => (service = await connectToService()));
afterAll(() => service.close());
beforeEach(async () => {
  jest.clearAllMocks();
  await service.dev("POST /reset", { seed: "demo" });
});

async function open(phone: string) {
  store = await service.signIn(phone);
  renderWithStore(<CompleteEnterprise />, store);
  // The responses to the screen's own requests arrive before the response to this one.
  await act(() => store.dispatch(getDesktopOnline()));
}
const press = (text: string) => act(async () => fireEvent.press(screen.getByText(text)));
const type = (label: string, text: string) => fireEvent.changeText(screen.getByLabelText(label), text);
const answer = (text: string) =>
  act(async () => {
    const [, , buttons = []] = jest.mocked(alert).mock.lastCall!;
    buttons.find((button) => button.text === text)!.onPress?.();
  });
const expectAppOpened = () => waitFor(() => expect(resetToChannelList).toHaveBeenCalledTimes(1));
const countCreateRequests = async () =>
  (await service.dev<{ method: string }[]>("GET /requests?path=/enterprises")).filter(
    ({ method }) => method === "POST",
  ).length;

test("a company is created only with three valid names, and a refused name can be corrected", async () => {
  await open(founder);
  expect(screen.queryAllByRole("alert")).toHaveLength(0);
  type("姓名", "吴 ");
  type("公司简称", "小店");
  expect(screen.getByText("姓名不能少于两个字")).toBeTruthy();
  type("姓名", " ");
  expect(screen.getByText("请输入姓名")).toBeTruthy();
  type("姓名", "吴二");
  type("公司全称", "    ");
  await press("保存");
  expect(await countCreateRequests()).toBe(0);

  type("公司全称", "示例科技有限公司");
  await press("保存");
  await waitFor(() => expect(alert).toHaveBeenCalledWith("公司信息完善失败", "公司名已存在，请更换其他名称"));
  expect(resetToChannelList).not.toHaveBeenCalled();
  type("公司全称", "吴二的小店 ");
  await press("保存");
  await expectAppOpened();
  expect(getCurrentEnterprise(store.getState())?.full_name).toBe("吴二的小店");
});

test.each([
  ["at once", 0],
  ["before the next try", 2],
])("a company whose creation got no answer is found %s", async (_, failedLists) => {
  await open(founder);
  const create = EnterpriseClient.createEnterprise;
  jest.spyOn(EnterpriseClient, "createEnterprise").mockImplementationOnce(async (body) => {
    await create(body);
    throw new Error("lost");
  });
  const lists = { method: "GET", path: "/enterprises", status: 500 };
  if (failedLists) await service.dev("POST /rules", lists);
  type("姓名", "吴二");
  type("公司全称", "吴二的小店");
  type("公司简称", "小店");
  await press("保存");
  if (failedLists) {
    await waitFor(() => expect(alert).toHaveBeenCalledTimes(1));
    type("公司全称", "另一个名字");
    await press("保存");
  }
  await expectAppOpened();
  expect(await countCreateRequests()).toBe(1);
});

test("an invited user enters the joined company once no other invitation is open", async () => {
  await open(invited);
  await waitFor(() => expect(showInvite).toHaveBeenCalled());
  const [first, ...others] = getInviteList(store.getState());
  await act(() => store.dispatch(dealInvite(first!.invite_id, "accepted")));
  screen.unmount();

  await open(invited);
  expect(resetToChannelList).not.toHaveBeenCalled();
  act(() => void others.forEach(({ invite_id }) => store.dispatch(removeInvite(invite_id))));
  await expectAppOpened();
  expect(getCurrentEnterpriseId(store.getState())).toBe(first!.enterprise_id);
});

test("a user who gives up is signed out, unless a company has been joined meanwhile", async () => {
  await open(founder);
  await press("取消");
  await act(
    async () =>
      void (await EnterpriseClient.createEnterprise({
        name: "吴二",
        full_name: "小店铺子",
        short_name: "小店",
      })),
  );
  await act(() => store.dispatch(getEnterprisesByUserId()));
  await expectAppOpened();
  await answer("放弃");
  expect(Client1.getToken()).not.toBe("");
  screen.unmount();

  await service.dev("POST /reset", { seed: "demo" });
  await open(founder);
  await press("取消");
  await answer("放弃");
  await waitFor(() => expect([Client1.getToken(), getCurrentUserId(store.getState())]).toEqual(["", ""]));
});
