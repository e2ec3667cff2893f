/** @jest-environment node */

import "react-native-gesture-handler/jestSetup";
import { act, render, screen } from "@testing-library/react-native";
import type { ReactTestRendererJSON } from "react-test-renderer";

import { Client1 } from "@/client/client1";
import { setAppCredentials } from "@/client/storedSession";
import { dismissAllModals, gotoTargetTab, NavigationTabs } from "@/navigation/helpers";
import { getOpenScreens, loadedScreen, makeEntry, showModal } from "@/navigation/nav";
import { KeyValueStorage } from "@/platform/deviceStorage";
import { StoreHolder } from "@/store/storeHolder";
import { connectToService } from "@/testing/connectToService";

import { App } from "./App";
import { followNotification } from "./followNotification";
import { screens } from "./screenRegistry";
import { fixedId } from "../../service/core/data";

jest.mock("@react-native-community/netinfo", () =>
  jest.requireActual("@react-native-community/netinfo/jest/netinfo-mock"),
);
jest.mock("react-native-pdf-renderer", () => jest.requireActual("react-native").View);
jest.mock("expo-contacts", () => ({}));
// Events would go on coming when the test is over.
jest.mock("@/platform/appState", () => ({ getAppState: () => "active", onAppStateChange: () => () => {} }));
jest.mock("@/platform/socket", () => ({
  openSocket: () => ({ state: "connecting", send() {}, close() {} }),
}));
jest.mock("expo-intent-launcher", () => ({}));

const id = fixedId("welcome");
const none = () => {};

/** What screens are opened with, by the names that most of them share. */
const common = {
  answer: { submit: async () => {}, cancel: none, isTaken: () => false },
  picker: { mode: "multi", choose: none, chooseGroup: none, add: none, confirm: none, cancel: none },
  title: "标题",
  text: "文字",
  uri: "https://host/a.png",
  userId: fixedId("zhangsan"),
  channelId: id,
  currentChannelId: id,
  taskId: id,
  channel: { id, name: "熟悉新系统" },
  departmentId: 1,
  file: { id: 1, name: "a.pdf", extension: "pdf", mime_type: "application/pdf", size: 1000 },
  handleTextChange: none,
};

const template = { id: 1, name: "模板", description: "", content: { name: "模板", children: [] } };

/** What single screens need besides. */
const special: { [N in keyof typeof screens]?: object } = {
  ChooseItemScreen: { selectList: [] },
  SelectFieldScreen: { selectList: [] },
  OptionsModal: { items: [{ text: "转发", action: none }] },
  ImagePreview: { getItemMeasures: async () => null },
  Code: { content: "a\nb" },
  Table: { renderRows: () => null, tableWidth: 100 },
  NoConnection: { retry: async () => ({ error: new Error("offline") }) },
  PostCombineDetail: { bundle: { channelName: "研发部", posts: [], users: {} } },
  Forward: { channels: [], ids: [], mode: "Each", kind: "post" },
  FoundPosts: { terms: new Set(), posts: { items: [], more: none } },
  CreateTemplateTask: { templateTask: template },
  TaskTemplatePreview: { template },
  FieldOptions: { value: [], options: [] },
  DismissStaff: { userIds: [] },
  InviteList: { inviteList: [] },
};

/** Why a screen is not opened here. */
const left: { [N in keyof typeof screens]?: string } = {
  TaskStaffSelector: "shares the values of the form that opens it",
  ObjectiveExpressionPreview: "needs an objective with an expression, which only the large demo has",
  RestoreAvatar: "needs an earlier avatar",
  OverviewTeamFilter: "shares the filter of the view that opens it",
};

type Node = ReactTestRendererJSON | string | null;

/** A text that stands in no `Text` ends the app on a phone. */
function findStrayTexts(node: Node | Node[], isInText = false): string[] {
  if (!node) return [];
  if (Array.isArray(node)) return node.flatMap((child) => findStrayTexts(child, isInText));
  if (typeof node === "string") return isInText ? [] : [node];
  return findStrayTexts(node.children, isInText || node.type === "Text");
}

const wait = (ms: number) => act(() => new Promise<void>((resolve) => setTimeout(resolve, ms)));
async function untilLoaded(name: string) {
  while (!loadedScreen(name)) await wait(5);
  // Its first answers come from this process.
  await wait(30);
}

/** Each screen's code is read when it opens, for the first time on a machine very slowly. */
jest.setTimeout(600_000);

let service: Awaited<ReturnType<typeof connectToService>>;
const errors = jest.spyOn(console, "error").mockImplementation(none);
jest.spyOn(console, "warn").mockImplementation(none);
jest.spyOn(console, "log").mockImplementation(none);

/** What a user would see or suffer, with the error behind it. */
function findFaults(): string[] {
  const faults = findStrayTexts(screen.toJSON()).map((text) => `"${text}" stands outside Text`);
  if (screen.queryByText("出错了")) {
    const error = errors.mock.calls.flat().find((part) => part instanceof Error);
    faults.push(`error page: ${error}`);
  }
  errors.mockClear();
  return faults;
}

beforeAll(async () => {
  service = await connectToService();
  const session = await service.dev<{ token: string; csrf: string; user_id: string }>("POST /session", {
    phone: "13800000001",
  });
  await setAppCredentials("phone", session.user_id, session.token, session.csrf, Client1.getUrl());
  await KeyValueStorage.setStorageAsync("isFirst", "true");
  render(<App />);
  await untilLoaded("Collaboration");
});
afterAll(async () => {
  await wait(500);
  await StoreHolder.persistor?.flush();
  await service.close();
});

test("every screen opens", async () => {
  const faults: Record<string, string[]> = {};
  const note = (name: string) => {
    const found = findFaults();
    if (found.length) faults[name] = found;
  };
  for (const tab of NavigationTabs) {
    await act(async () => gotoTargetTab(tab));
    await wait(100);
    note(tab);
  }
  for (const name of Object.keys(screens) as (keyof typeof screens)[]) {
    if (left[name]) continue;
    try {
      await act(async () => showModal(makeEntry(name, { ...common, ...special[name] })));
      await untilLoaded(name);
      note(name);
    } catch (error) {
      faults[name] = [String(error)];
    }
    await act(async () => void dismissAllModals());
  }
  expect(faults).toEqual({});
});

test("a notification opens its channel once, also from within it and under a modal", async () => {
  const follow = () =>
    act(() => followNotification(StoreHolder.store!, { navigation: "Channel", channel_id: id }));
  const openScreens = () =>
    getOpenScreens().filter(({ name }) => name === "ScrollChannel" || name === "Search");
  await follow();
  await act(async () => showModal(makeEntry("Search", { initialValue: "" })));
  await follow();
  expect(openScreens()).toEqual([expect.objectContaining({ name: "ScrollChannel" })]);
});
