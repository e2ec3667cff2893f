import { act } from "@testing-library/react-native";

import { setAppState } from "@/actions/session/general";
import { AppEventBus } from "@/common/appEventBus";
import { GeneralTypes } from "@/constants/actionTypes";
import { HOUR } from "@/constants/general";
import * as navigation from "@/navigation/helpers";
import * as nav from "@/navigation/nav";
import { sendRequest } from "@/platform/http";
import { close, init, renew } from "@/realtime/socket";
import type { NoticeSendingItem } from "@/records/notices";
import { batchActions } from "@/store/batchActions";
import { receivedLastEventAt } from "@/store/general/actions";
import * as notices from "@/store/notices/actions";
import type { AppStore } from "@/store/types";
import { makeNotice } from "@/testing/records";
import { makeStore, renderWithStore } from "@/testing/store";

import { GlobalStatusHost } from "./GlobalStatusHost";

jest.mock("@/realtime/socket", () => {
  const thunk = () => jest.fn(() => () => {});
  return { init: thunk(), close: thunk(), renew: thunk() };
});
jest.mock("@/navigation/helpers");
jest.mock("@/platform/http");
let follow: (connected: boolean) => void;
jest.mock("@/platform/network", () => ({
  isConnected: async () => true,
  onConnectionChange: (listener: typeof follow) => {
    follow = listener;
    return () => {};
  },
}));

let store: AppStore;
beforeEach(() => {
  jest.clearAllMocks();
  store = makeStore(setAppState(true));
});

const mount = async () => {
  const view = renderWithStore(<GlobalStatusHost />, store);
  await act(async () => {});
  return view;
};
const change = (run: () => unknown) => act(async () => void run());
const calls = () => [jest.mocked(init).mock.calls.length, jest.mocked(close).mock.calls.length];

it("connects only in the foreground with a network, and disconnects on unmount", async () => {
  const view = await mount();
  expect(calls()).toEqual([1, 0]);
  await change(() => store.dispatch(setAppState(false)));
  expect(calls()).toEqual([1, 1]);
  await change(() => store.dispatch(setAppState(true)));
  expect(calls()).toEqual([2, 1]);
  await change(() => follow(false));
  expect(calls()).toEqual([2, 2]);
  await change(() => follow(true));
  expect(calls()).toEqual([3, 2]);
  view.unmount();
  expect(calls()).toEqual([3, 3]);
});

it("renews the connection only when the service does not answer", async () => {
  await mount();
  jest.mocked(sendRequest).mockResolvedValueOnce({ ok: false, headers: {}, text: "", url: "" });
  await change(() => AppEventBus.emit("check_connection"));
  expect(renew).not.toHaveBeenCalled();
  jest.mocked(sendRequest).mockRejectedValueOnce(new Error("No answer"));
  await change(() => AppEventBus.emit("check_connection"));
  expect(renew).toHaveBeenCalledTimes(1);
});

it.each([
  [13, true],
  [1, false],
])("reloads everything after %i hours offline: %s", async (hours, isAnew) => {
  const restarted = jest.fn();
  const stop = AppEventBus.on("RESTART_APP", restarted);
  const lastEvent = Date.now() - 14 * HOUR;
  store.dispatch(receivedLastEventAt({ queueAt: lastEvent, overrideAt: lastEvent }));
  store.dispatch({ type: GeneralTypes.WEBSOCKET_SUCCESS, timestamp: lastEvent });
  store.dispatch({ type: GeneralTypes.WEBSOCKET_CLOSED, timestamp: Date.now() - hours * HOUR });
  await mount();
  stop();
  expect(init).toHaveBeenCalledTimes(isAnew ? 0 : 1);
  expect(restarted).toHaveBeenCalledTimes(isAnew ? 1 : 0);
  expect(store.getState().entities.general.lastEventAt.queueAt).toBe(isAnew ? 0 : lastEvent);
});

it("reloads everything after a night once no form is open", async () => {
  const restarted = jest.fn();
  const stop = AppEventBus.on("RESTART_APP", restarted);
  const lastEvent = Date.now() - 14 * HOUR;
  store.dispatch(receivedLastEventAt({ queueAt: lastEvent, overrideAt: lastEvent }));
  nav.showModal({ id: "form", name: "NoticeForm", props: {}, options: {} });
  const release = nav.addBackGuard("form", () => true);
  await mount();
  expect(init).toHaveBeenCalledTimes(1);
  store.dispatch(receivedLastEventAt({ queueAt: Date.now(), overrideAt: Date.now() }));
  release();
  await change(() => follow(true));
  stop();
  expect(restarted).toHaveBeenCalledTimes(1);
});

const fallDue = (known = [makeNotice({ id: 2 })]) => {
  const sending = { id: 1, notice_id: 2, notice_at: 3, status: "Sent" } as NoticeSendingItem;
  const due = [
    notices.receivedNotices(known),
    notices.addSendings([sending]),
    notices.addUnconfirmedSendingIds([1]),
  ];
  return change(() => store.dispatch(batchActions(due)));
};

it("closes the notice modal even if the notice was answered before it opened", async () => {
  await mount();
  await fallDue();
  const [name, props] = jest.mocked(navigation.showModalOverCurrentContext).mock.calls[0]!;
  expect(name).toBe("NoticeModal");
  await change(() => store.dispatch(notices.removeUnconfirmedSendingIds([1])));
  expect(navigation.dismissSpecifiedModal).not.toHaveBeenCalled();
  (props as unknown as { componentIdCallback: (id: string) => void }).componentIdCallback("popUp");
  expect(navigation.dismissSpecifiedModal).toHaveBeenCalledWith("popUp");
});

it("loads a missing notice before its modal opens", async () => {
  await mount();
  const text = JSON.stringify([makeNotice({ id: 2 })]);
  jest.mocked(sendRequest).mockResolvedValueOnce({ ok: true, headers: {}, text, url: "" });
  await fallDue([]);
  expect(jest.mocked(sendRequest).mock.lastCall).toEqual([
    expect.stringMatching("/notices/list"),
    expect.objectContaining({ body: "[2]" }),
  ]);
  expect(navigation.showModalOverCurrentContext).toHaveBeenCalledTimes(1);
});

it("postpones the notice modal until there is a network", async () => {
  await mount();
  await change(() => follow(false));
  await fallDue();
  expect(navigation.showModalOverCurrentContext).not.toHaveBeenCalled();
  await change(() => follow(true));
  expect(navigation.showModalOverCurrentContext).toHaveBeenCalledTimes(1);
});
