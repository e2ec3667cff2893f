import "react-native-gesture-handler/jestSetup";

import { act, fireEvent, screen, waitFor } from "@testing-library/react-native";

import { batchInvite } from "@/actions/organisation/invites";
import { dealInvite } from "@/actions/session/account";
import { InviteClient } from "@/client/routes/organisation";
import * as helpers from "@/navigation/helpers";
import * as nav from "@/navigation/nav";
import { getCurrentEnterprise, getMyEnterprises } from "@/store/enterprise/selectors";
import type { AppStore } from "@/store/types";
import { getFirstInvite } from "@/store/users/selectors";
import { connectToService } from "@/testing/connectToService";
import { renderWithStore } from "@/testing/store";
import { showToast } from "@/ui/kit/dialogs/showToast";

import DealInvite from "./DealInvite";

jest.mock("@/common/preventDoubleTap", () => ({ preventDoubleTap: (handler: unknown) => handler }));
jest.mock("@/navigation/helpers");
jest.mock("@/ui/kit/dialogs/showToast", () => ({ showToast: jest.fn() }));

let service: Awaited<ReturnType<typeof connectToService>>;
let store: AppStore;

beforeAll(async () => (service = await connectToService()));
afterAll(() => service.close());
beforeEach(async () => {
  jest.clearAllMocks();
  await service.dev("POST /reset", { seed: "demo" });
  store = await service.signIn("13800000006");
  renderWithStore(<DealInvite componentId="overlay" />, store);
});

const press = (text: string) => fireEvent.press(screen.getByText(text));
const expectToast = (text: string) => waitFor(() => expect(showToast).toHaveBeenLastCalledWith(text));

test("an invited user is asked about the next company after a failure, and enters the joined one", async () => {
  await service.dev("POST /rules", { method: "PUT", path: "/invites/**", status: 500 });
  press("不加入");
  await expectToast("处理失败");

  await screen.findByText("远山设计");
  expect(helpers.dismissOverlay).not.toHaveBeenCalled();
  press("加入");
  await expectToast("已接受邀请");
  await waitFor(() => expect(helpers.resetToChannelList).toHaveBeenCalled());
  await waitFor(() => expect(helpers.dismissOverlay).toHaveBeenCalledWith("overlay"));
  expect(getCurrentEnterprise(store.getState())?.short_name).toBe("远山设计");
});

test("an invited user with an open form stays in the current company after joining another", async () => {
  screen.unmount();
  const inviter = await service.signIn("13800000007");
  await inviter.dispatch(batchInvite([{ username: "李四", phone: "13800000002" }]));
  store = await service.signIn("13800000002");
  const entry = (id: string) => ({ id, name: id, props: {}, options: {} });
  await nav.setRoot("tabs", [{ id: "tabs", entries: [entry("Collaboration")] }]);
  nav.showModal(entry("CreateEnterprise"));
  renderWithStore(<DealInvite componentId="overlay" />, store);

  // The service accepts the answer, but its response is lost.
  const send = InviteClient.dealInvite;
  jest.spyOn(InviteClient, "dealInvite").mockImplementationOnce(async (...answer) => {
    await send(...answer);
    throw new TypeError("Failed to fetch");
  });
  press("加入");
  await expectToast("已接受邀请");
  const names = () => getMyEnterprises(store.getState()).map(({ short_name }) => short_name);
  await waitFor(() => expect(names()).toContain("青禾食品"));
  expect(getCurrentEnterprise(store.getState())?.short_name).toBe("示例科技");
  expect(helpers.resetToChannelList).not.toHaveBeenCalled();
});

test("an invitation answered on another device disappears", async () => {
  const { invite_id } = getFirstInvite(store.getState())!;
  await act(() => store.dispatch(dealInvite(invite_id, "rejected")));
  press("加入");
  await expectToast("邀请已被处理");
  expect(getFirstInvite(store.getState())?.invite_id).not.toBe(invite_id);
});
