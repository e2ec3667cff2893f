import "react-native-gesture-handler/jestSetup";
// The "pure" version keeps the app mounted from one test to the next.
import { act, render, screen } from "@testing-library/react-native/pure";
import type { ReactTestRendererJSON } from "react-test-renderer";

import { createEnterprise } from "@/actions/organisation/enterprises";
import { setAppState } from "@/actions/session/general";
import { Client1 } from "@/client/client1";
import { setAppCredentials } from "@/client/storedSession";
import { AppEventBus } from "@/common/appEventBus";
import {
  dismissAllModals,
  gotoTargetTab,
  NavigationTabs,
  popTopScreen,
  resetToChannelList,
} from "@/navigation/helpers";
import { getOpenScreens, getWorkingScreenId, getLoadedScreen, makeEntry, showModal } from "@/navigation/nav";
import { getChannelIdOfProps } from "@/navigation/runtimeState";
import { KeyValueStorage } from "@/platform/deviceStorage";
import type { NotificationData } from "@/platform/notifications";
import type { Id } from "@/records/common";
import { getCurrentEnterpriseId } from "@/store/enterprise/selectors";
import { StoreHolder } from "@/store/storeHolder";
import { connectToService } from "@/testing/connectToService";
import { fireLayoutEvents } from "@/testing/fireLayoutEvents";

import { App } from "./App";
import { onNotification } from "./lifecycle";
import { screens } from "./screenRegistry";
import { fixedId } from "../../service/core/data";
import { enterprises } from "../../service/demo/people";

jest.mock("@react-native-community/netinfo", () =>
  jest.requireActual("@react-native-community/netinfo/jest/netinfo-mock"),
);
jest.mock("react-native-pdf-renderer", () => jest.requireActual("react-native").View);
// Real events would continue to arrive after the test has ended.
jest.mock("@/platform/appState", () => ({ getAppState: () => "active", onAppStateChange: () => () => {} }));
jest.mock("@/platform/socket", () => ({
  openSocket: () => ({ state: "connecting", send() {}, close() {} }),
}));
jest.mock("expo-intent-launcher", () => ({}));

const id = fixedId("welcome");
const none = () => {};
/** Views cannot measure themselves in this environment. */
const place = { getBoundingClientRect: () => ({ x: 0, y: 0, width: 390, height: 600 }) };
Object.assign(jest.requireActual("react-native").View.prototype, place);

/** The props with which screens are opened, by the names that most screens share. */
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

/** The additional props that single screens need. */
const special: { [N in keyof typeof screens]?: object } = {
  ChooseItemScreen: { selectList: [] },
  SelectFieldScreen: { selectList: [] },
  OptionsModal: { items: [{ text: "转发", action: none }] },
  Popover: { anchor: place },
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

/** The screens that are not opened here, with the reason. */
const left: { [N in keyof typeof screens]?: string } = {
  TaskStaffSelector: "shares the values of the form that opens it",
  ObjectiveExpressionPreview: "needs an objective with an expression, which only the large demo has",
  RestoreAvatar: "needs an earlier avatar",
  OverviewTeamFilter: "shares the filter of the view that opens it",
};

type Node = ReactTestRendererJSON | string | null;

/** Finds the texts outside of a `Text`, which crash the app on a phone. */
function findStrayTexts(node: Node | Node[], isInText = false): string[] {
  if (!node) return [];
  if (Array.isArray(node)) return node.flatMap((child) => findStrayTexts(child, isInText));
  if (typeof node === "string") return isInText ? [] : [node];
  return findStrayTexts(node.children, isInText || node.type === "Text");
}

/** By default, a text that can be pressed is a link. */
const isLink = (node: Node | undefined): node is ReactTestRendererJSON =>
  typeof node === "object" &&
  node?.type === "Text" &&
  !!node.props.onPress &&
  (node.props.accessibilityRole ?? "link") === "link";

/** Finds the links that VoiceOver does not tell from the link around or directly before them. */
function findMergedLinks(node: Node | Node[]): string[] {
  if (!node || typeof node === "string") return [];
  if (Array.isArray(node)) return node.flatMap((child) => findMergedLinks(child));
  const children = node.children ?? [];
  const isInText = node.type === "Text";
  return children.flatMap((child, i) => [
    ...(isInText && isLink(child) && (isLink(node) || isLink(children[i - 1]))
      ? [String(child.children)]
      : []),
    ...findMergedLinks(child),
  ]);
}

const wait = (ms: number) => act(() => new Promise<void>((resolve) => setTimeout(resolve, ms)));
async function untilLoaded(name: string) {
  while (!getLoadedScreen(name)) await wait(5);
  // The first responses arrive quickly, because the service runs in this process.
  await wait(30);
}

/** The code of each screen is loaded when it opens, which is very slow the first time on a machine. */
jest.setTimeout(600_000);

let service: Awaited<ReturnType<typeof connectToService>>;
const errors = jest.spyOn(console, "error").mockImplementation(none);
jest.spyOn(console, "warn").mockImplementation(none);
jest.spyOn(console, "log").mockImplementation(none);

/** Returns the faults that a user would notice, with the error behind them. */
function findFaults(): string[] {
  const faults = [
    ...findStrayTexts(screen.toJSON()).map((text) => `"${text}" is outside of a Text`),
    ...findMergedLinks(screen.toJSON()).map((link) => `"${link}" is part of another link`),
  ];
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
  const note = async (name: string) => {
    await fireLayoutEvents({ act, screen });
    const found = findFaults();
    if (found.length) faults[name] = found;
  };
  for (const tab of NavigationTabs) {
    await act(async () => gotoTargetTab(tab));
    await wait(100);
    await note(tab);
  }
  for (const name of Object.keys(screens) as (keyof typeof screens)[]) {
    if (left[name]) continue;
    try {
      await act(async () => showModal(makeEntry(name, { ...common, ...special[name] })));
      await untilLoaded(name);
      await note(name);
    } catch (error) {
      faults[name] = [String(error)];
    }
    await act(async () => void dismissAllModals());
  }
  expect(faults).toEqual({});
});

describe("the notification tapped last opens its channel", () => {
  const store = () => StoreHolder.store!;
  const here = { enterprise_id: enterprises.a, navigation: "Channel", channel_id: id };
  const tap = (data: NotificationData) => act(async () => onNotification(data));
  const place = () => {
    const { name, props } = getOpenScreens().find((screen) => screen.id === getWorkingScreenId())!;
    return [getCurrentEnterpriseId(store().getState()), getChannelIdOfProps(props) ?? name];
  };
  /** Taps a notification of another company, and holds the response to a request that follows from it. */
  const tapElsewhere = async (method: string, path: string) => {
    await service.dev("DELETE /requests");
    await service.dev("POST /rules", { method, path, hold: "answer" });
    await tap({ enterprise_id: otherId });
    await act(async () => void (await service.waitForRequests(path)));
  };
  const release = () => service.dev("POST /rules/answer/release");

  let otherId: Id;
  beforeAll(async () => {
    const names = { name: "王五", full_name: "王五的木工坊", short_name: "木工坊" };
    otherId = (await store().dispatch(createEnterprise(names))).data!.id;
    // Notifications are tapped while the app is in the background.
    store().dispatch(setAppState(false));
  });
  beforeEach(() => act(async () => void resetToChannelList()));

  test.each([
    ["entering another company takes long", "PUT", "/users/last_enterprise/*"],
    ["that company's data are still missing", "GET", "/enterprises/*/user/roles"],
  ])("when %s", async (_, method, path) => {
    await tapElsewhere(method, path);
    await tap(here);
    await release();
    await wait(1000);
    expect(place()).toEqual([enterprises.a, id]);
  });

  test("once, also from that channel and under a modal", async () => {
    await tap(here);
    await act(async () => showModal(makeEntry("Search", { initialValue: "" })));
    await tap(here);
    await wait(1000);
    const opened = getOpenScreens().filter(({ name }) => name === "ScrollChannel" || name === "Search");
    expect(opened).toEqual([expect.objectContaining({ name: "ScrollChannel" })]);
  });

  test.each(["RESTART_APP", "PURGE_APP"] as const)(
    "and keeps it open across %s until the user leaves it",
    async (event) => {
      const startAnew = () => act(async () => AppEventBus.emit(event));
      await startAnew();
      await tap(here);
      await wait(1000);
      expect(place()).toEqual([enterprises.a, id]);
      await startAnew();
      await wait(1000);
      expect(place()).toEqual([enterprises.a, id]);
      await act(async () => void popTopScreen());
      await startAnew();
      await wait(1000);
      expect(place()).toEqual([enterprises.a, "Collaboration"]);
    },
  );
});
