import { act, fireEvent, screen } from "@testing-library/react-native";

import { alert } from "@/navigation/alert";
import { showModalOverCurrentContext } from "@/navigation/helpers";
import { sendRequest } from "@/platform/http";
import type { NoticeSendingItem } from "@/records/notices";
import type { User } from "@/records/organisation";
import type { Action } from "@/store/action";
import { batchActions } from "@/store/batchActions";
import { receivedChannelList, updateChannels } from "@/store/channels/actions";
import * as notices from "@/store/notices/actions";
import type { AppStore } from "@/store/types";
import { makeChannel, makeNotice } from "@/testing/records";
import { makeStore, renderWithStore } from "@/testing/store";
import type { OptionsModalProps } from "@/ui/kit/dialogs/OptionsModal";

import NoticeModal from "./NoticeModal";

jest.mock("@/navigation/alert");
jest.mock("@/navigation/helpers");
jest.mock("@/platform/http");

let store: AppStore;
let isAnswered: boolean;
let status: number;
const requests: string[] = [];

const sending = (id: number, notice_id: number) =>
  ({ id, notice_id, notice_at: 100 - id, status: "Sent" }) as NoticeSendingItem;

beforeEach(() => {
  jest.useFakeTimers();
  [isAnswered, status] = [true, 500];
  requests.length = 0;
  jest.mocked(sendRequest).mockImplementation(async (url, { method }) => {
    if (method === "put") requests.push(url.replace(/.*sendings/, ""));
    const text = JSON.stringify(isAnswered ? { status: "OK" } : { id: "gone", status_code: status });
    return { ok: isAnswered, headers: {}, text, url: "" };
  });
  store = makeStore(
    batchActions([
      notices.receivedNotices([
        makeNotice({ id: 1, name: "写日报" }),
        makeNotice({ id: 2, name: "开例会", channel_name: "官网" }),
      ]),
      notices.addSendings([sending(11, 1), sending(12, 2)]),
      notices.addUnconfirmedSendingIds([11, 12]),
    ]),
  );
  renderWithStore(<NoticeModal componentId="popUp" />, store);
});
afterEach(() => jest.useRealTimers());

const tap = (text: string) => act(async () => void fireEvent.press(screen.getByText(text)));
const press = async (text: string) => {
  await act(() => jest.advanceTimersByTimeAsync(1000));
  await tap(text);
};
const sheet = () =>
  jest.mocked(showModalOverCurrentContext).mock.lastCall![1] as unknown as OptionsModalProps;

it("shows the next reminder once the service has accepted the answer", async () => {
  await press("完成");
  expect(screen.getByText("开例会")).toBeTruthy();
  await press("完成");
  expect(requests).toEqual(["/11/confirmed", "/12/confirmed"]);
});

it("ignores taps right after a reminder appears", async () => {
  await tap("完成");
  await press("完成");
  await tap("完成");
  expect(requests).toEqual(["/11/confirmed"]);
});

it("names the answer that failed and accepts another one, of which the last always closes the reminder", async () => {
  isAnswered = false;
  await press("完成");
  await press("稍后提醒");
  await act(async () => sheet().items.at(-1)!.action!());
  expect(screen.getByText("写日报")).toBeTruthy();
  await act(async () => sheet().onCancelBtnPress!());
  expect(jest.mocked(alert).mock.calls).toEqual([["确认提醒失败"], ["推迟提醒失败"], ["忽略提醒失败"]]);
  expect(requests).toEqual(["/11/confirmed", "/11/delay/1440", "/11/ignored"]);
  expect(screen.getByText("开例会")).toBeTruthy();
});

it("sends no answer to a reminder that another device has answered meanwhile", async () => {
  await press("稍后提醒");
  await act(async () => void store.dispatch(notices.removeUnconfirmedSendingIds([11])));
  await act(async () => sheet().items.at(-1)!.action!());
  expect(requests).toEqual([]);
  expect(screen.getByText("开例会")).toBeTruthy();
});

it("goes on to the next reminder when the service refuses an answer permanently", async () => {
  [isAnswered, status] = [false, 403];
  await press("完成");
  expect(alert).toHaveBeenLastCalledWith("确认提醒失败");
  expect(screen.getByText("开例会")).toBeTruthy();
});

it("shows the current name of a task, but not an old one from before the user left the task", async () => {
  const change = (action: Action) => act(async () => void store.dispatch(action));
  await change({ type: "RECEIVED_ME", data: { id: "u1" } as User });
  await change(receivedChannelList([makeChannel({ name: "官网", member_ids: ["u1"] })]));
  expect(screen.getByText("官网")).toBeTruthy();
  await change(updateChannels({ c1: { member_ids: [] } }));
  expect(screen.getByText("新品发布")).toBeTruthy();
});
