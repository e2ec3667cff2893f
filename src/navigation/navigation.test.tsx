import "react-native-gesture-handler/jestSetup";

import { act, fireEvent, render, screen } from "@testing-library/react-native";
import { Fragment, useEffect } from "react";

import { reloadForNewVersion } from "@/platform/newVersion";
import { Text } from "@/platform/text";

import { prompt } from "./alert";
import { openDialog } from "./Dialogs";
import * as helpers from "./helpers";
import {
  back,
  getTree,
  addBackGuard,
  makeEntry,
  onNavigation,
  provideScreens,
  push as pushOnto,
  selectTab,
  removeSwipedScreen,
} from "./nav";
import type { ScreenProps } from "./nav";
import { NavHost } from "./NavHost";
import { RuntimeState } from "./runtimeState";
import { merge } from "./tree";
import type { ScreenOptions } from "./tree";

jest.mock(
  "react-native-safe-area-context",
  () => jest.requireActual("react-native-safe-area-context/jest/mock").default,
);
const mockConnection = { listener: (_connected: boolean) => {} };
jest.mock("@/platform/network", () => ({
  onConnectionChange: (listener: (connected: boolean) => void) => {
    mockConnection.listener = listener;
    return () => {};
  },
}));

jest.mock("@/platform/newVersion", () => ({ reloadForNewVersion: jest.fn() }));

const broken = { screen: false };

function Page({ componentId, label }: ScreenProps<{ label?: string }>) {
  if (broken.screen && label === "broken") throw new Error("broken");
  return <Text>{label ?? componentId}</Text>;
}

const names = ["Collaboration", "Objective", "ChannelList", "WebPagePerf", "PersonalInformation", "Login"];
const onError = jest.fn();
let log: string[] = [];
const takeLog = () => log.splice(0);
const top = () => RuntimeState.getNavigationTopComponentId()!;

beforeAll(() => {
  const load = async () => ({ default: Page });
  const table = Object.fromEntries(
    [...names, "ScrollChannel", "Page", "OperateResult"].map((n) => [n, load]),
  );
  const gone = () => Promise.reject(new Error("gone"));
  provideScreens({ ...table, Gone: gone }, Fragment, onError);
  const labelOf = (event: { componentName: string; passProps: { label?: string } }) =>
    event.passProps.label ?? event.componentName;
  onNavigation("appeared", (event) => log.push(`+${labelOf(event)}`));
  onNavigation("disappeared", (event) => log.push(`-${labelOf(event)}`));
  onNavigation("tabSelected", (event) => log.push(`${event.unselectedTabIndex}>${event.selectedTabIndex}`));
});

beforeEach(async () => {
  await helpers.resetToChannelList();
  takeLog();
});

/** The openers accept only the app's own screens, but these tests use others. */
type Open<R = void> = (name: string, props?: object, options?: ScreenOptions) => R;
const reminder = () =>
  (helpers.showModalOverCurrentContext as Open)("Page", { label: "reminder" }, { staysOnTop: true });
const push = (label: string, name = "Page") => (helpers.goToAssignScreen as Open)(name, { label });
const modal = (label: string) => (helpers.showModal as Open)("Page", { label });
const sheet = (label: string) => (helpers.showModalOverCurrentContext as Open)("Page", { label });
const overlay = (label: string) => (helpers.showOverlay as Open<Promise<string>>)("Page", { label });

describe("events", () => {
  it("reports the screens that disappear first and the top screen last", async () => {
    push("a");
    expect(takeLog()).toEqual(["-Collaboration", "+a"]);
    await helpers.popTopScreen();
    expect(takeLog()).toEqual(["-a", "+Collaboration"]);
    sheet("s");
    expect(takeLog()).toEqual(["+s"]);
    modal("m");
    expect(takeLog()).toEqual(["-Collaboration", "-s", "+m"]);
    await helpers.dismissModal();
    expect(takeLog()).toEqual(["-m", "+Collaboration", "+s"]);
    selectTab(helpers.ME_TAB);
    expect(takeLog()).toEqual(["-Collaboration", "+PersonalInformation", "+s", "0>4"]);
  });

  it("reports a new root even when it has the ids of the old one", async () => {
    helpers.gotoTargetTab(helpers.CHANNEL_TAB);
    takeLog();
    await helpers.resetToChannelList();
    expect(takeLog()).toEqual(["-ChannelList", "+Collaboration"]);
  });

  it("leaves out overlays, and a pop below an overlay pops the screen", async () => {
    push("form");
    void helpers.showOperateResult(true, "修改成功");
    takeLog();
    await helpers.popTopScreen();
    expect(takeLog()).toEqual(["-form", "+Collaboration"]);
  });
});

it("closes open modals on a tab change, except a guarded one", () => {
  modal("search");
  helpers.gotoTargetTab(helpers.ME_TAB);
  expect(takeLog()).toEqual(["-Collaboration", "+search", "0>4", "-search", "+PersonalInformation"]);
  modal("form");
  const release = addBackGuard(top(), () => true);
  helpers.gotoTargetTab(helpers.CHANNEL_TAB);
  expect(takeLog()).toEqual(["-PersonalInformation", "+form", "4>2"]);
  release();
});

it("opens a channel in the message tab before that tab was ever shown", () => {
  helpers.goToScreenChannelInChannelList({ channelId: "c1" });
  expect(takeLog()).toEqual([]);
  helpers.gotoTargetTab(helpers.CHANNEL_TAB);
  expect(takeLog()).toEqual(["-Collaboration", "+ScrollChannel", "0>2"]);
  expect(RuntimeState.getComponentIdByPropsChannelId({ c1: true })).toBe("c1");
  expect(back()).toBe(true);
  expect(top()).toBe(helpers.ChannelTabComponentId);
  expect(RuntimeState.getComponentIdByPropsChannelId({ c1: true })).toBeNull();
});

it("closes a modal with everything opened from it, and ignores repeated requests", async () => {
  modal("m1");
  const first = top();
  push("pushed");
  modal("m2");
  await helpers.dismissSpecifiedModal(first);
  expect(takeLog().at(-1)).toBe("+Collaboration");
  await helpers.dismissSpecifiedModal(first);
  await helpers.dismissModal();
  await helpers.popTopScreen();
  removeSwipedScreen(first);
  pushOnto(first, makeEntry("Page"));
  expect(takeLog()).toEqual([]);
});

it("keeps a staysOnTop modal above all others until it is closed", async () => {
  modal("editor");
  reminder();
  const id = top();
  push("late");
  modal("later");
  await helpers.dismissAllModals();
  expect([top(), getTree().layers.length]).toEqual([id, 2]);
  await helpers.dismissSpecifiedModal(id);
  expect(getTree().layers).toHaveLength(1);
});

it("asks a guarded screen before going back, and returns false with nothing to close", () => {
  push("form");
  const release = addBackGuard(top(), () => true);
  expect([back(), takeLog().at(-1)]).toEqual([true, "+form"]);
  release();
  expect([back(), takeLog().at(-1)]).toEqual([true, "+Collaboration"]);
  expect(back()).toBe(false);
});

it("refuses unregistered screen names", () => {
  expect(() => push("", "Nowhere")).toThrow("Nowhere");
});

it("merges nested options, but replaces lists and other objects", () => {
  const date = new Date();
  expect(merge<object>({ a: { b: 1, c: [1, 2] }, d: 1 }, { a: { c: [3], e: date } })).toEqual({
    a: { b: 1, c: [3], e: date },
    d: 1,
  });
});

describe("NavHost", () => {
  it("draws the tabs with their badges and a pushed screen", async () => {
    await render(<NavHost />);
    await act(async () => helpers.updateBottomTabsUnreadCount(100));
    expect(screen.getByText("99+")).toBeTruthy();
    for (const [count, badge] of [
      [99, "99"],
      [1, "1"],
    ] as const) {
      await act(async () => helpers.updateBottomTabsUnreadCount(count));
      expect(screen.getByText(badge)).toBeTruthy();
    }
    await act(async () => helpers.updateBottomTabsUnreadCount(0));
    expect(screen.queryByText("1")).toBeNull();
    await act(async () => push("pushed"));
    expect(screen.getByText("pushed")).toBeTruthy();
  });

  it("shows an error page for a broken screen and retries it on reconnecting", async () => {
    const log = jest.spyOn(console, "error").mockImplementation();
    await render(<NavHost />);
    broken.screen = true;
    await act(async () => push("broken"));
    expect(screen.getByText("出错了")).toBeTruthy();
    expect(onError).toHaveBeenCalledWith(new Error("broken"));
    await fireEvent.press(screen.getByText("重试"));
    expect(screen.getByText("出错了")).toBeTruthy();
    broken.screen = false;
    await act(async () => mockConnection.listener(true));
    expect(screen.getByText("broken")).toBeTruthy();
    log.mockRestore();
  });

  it("starts a new version when a screen's code is gone, unless input would be lost", async () => {
    const log = jest.spyOn(console, "error").mockImplementation();
    await render(<NavHost />);
    await act(async () => push("form"));
    const release = addBackGuard(top(), () => true);
    await act(async () => push("picker", "Gone"));
    expect(screen.getByText("出错了")).toBeTruthy();
    expect(reloadForNewVersion).not.toHaveBeenCalled();
    await act(async () => back());
    expect(screen.getByText("form")).toBeTruthy();
    await act(async () => release());
    await act(async () => push("picker", "Gone"));
    expect(reloadForNewVersion).toHaveBeenCalledTimes(1);
    log.mockRestore();
  });

  it("mounts a root's companion for as long as the root exists", async () => {
    const Companion = () => {
      useEffect(() => {
        log.push("begins");
        return () => void log.push("ends");
      }, []);
      return null;
    };
    await render(<NavHost companions={{ [helpers.BOTTOM_TABS_LAYOUT]: Companion }} />);
    await act(async () => helpers.gotoTargetTab(helpers.ME_TAB));
    takeLog();
    await act(async () => void helpers.resetToChannelList());
    await act(async () => void helpers.resetToLogin());
    expect(takeLog().filter((entry) => /s$/.test(entry))).toEqual(["ends", "begins", "ends"]);
  });

  it("shows one prompt after another, each with its own field", async () => {
    await render(<NavHost />);
    const answers: (string | null)[] = [];
    const ask = (title: string) => void prompt(title).then((answer) => answers.push(answer));
    await act(async () => ask("名称"));
    await act(async () => ask("备注"));
    await fireEvent.changeText(screen.getByDisplayValue(""), "周报");
    await fireEvent.press(screen.getByText("确定"));
    await fireEvent.press(screen.getByText("确定"));
    expect(answers).toEqual(["周报", ""]);
  });

  it("blocks the screen below a prompt until the prompt is closed", async () => {
    await render(<NavHost />);
    await act(async () => push("page"));
    const answer = jest.fn();
    await act(async () => void prompt("名称").then(answer));
    expect(screen.queryByText("page")).toBeNull();
    await act(async () => void back());
    expect(answer).toHaveBeenCalledWith(null);
    expect(screen.getByText("page")).toBeTruthy();
  });

  it("presses the cancel button of a dialog, or its only button, when the user goes back", async () => {
    await render(<NavHost />);
    const taken: string[] = [];
    const button = (text: string, style?: "cancel") => ({ text, style, onPress: () => taken.push(text) });
    const dialogs = [
      [button("退出"), button("取消", "cancel")],
      [button("好的")],
      [button("下载"), button("以后")],
    ];
    act(() => dialogs.forEach((buttons) => openDialog({ title: "", message: "", buttons })));
    for (let i = 0; i < 3; i++) await act(async () => void back());
    expect(taken).toEqual(["取消", "好的"]);
    await fireEvent.press(screen.getByText("以后"));
  });

  it("blocks the screen below an overlay only if the overlay is guarded", async () => {
    await render(<NavHost />);
    const id = await act(() => overlay("overlay"));
    expect(screen.getByText("我")).toBeTruthy();
    await act(async () => void addBackGuard(id, () => true));
    expect(screen.queryByText("我")).toBeNull();
    expect(screen.getByText("overlay")).toBeTruthy();
    await act(() => helpers.dismissOverlay(id));
    expect(screen.getByText("我")).toBeTruthy();
  });

  it("takes the second tap of a double tap that has opened or closed something", async () => {
    await render(<NavHost />);
    const touch = (pageX: number, timestamp: number) =>
      fireEvent(screen.getByText("我"), "startShouldSetResponderCapture", {
        nativeEvent: { pageX, pageY: 9, timestamp },
      });
    const isTakenAfterClosing = async (pageX: number, timestamp: number) => {
      await touch(100, 0);
      await act(async () => modal("form"));
      await act(async () => void back());
      return touch(pageX, timestamp);
    };
    expect(await isTakenAfterClosing(110, 200)).toBe(true);
    expect(await isTakenAfterClosing(300, 200)).toBe(false);
    expect(await isTakenAfterClosing(110, 400)).toBe(false);
    expect(await touch(110, 500)).toBe(false);
    await act(async () => push("page"));
    expect([await touch(110, 700), await touch(110, 900)]).toEqual([true, false]);
  });

  it("resolves a dismissal once the modal has left the view", async () => {
    await render(<NavHost />);
    await act(async () => modal("m"));
    let gone = false;
    await act(async () => void helpers.dismissModal().then(() => (gone = true)));
    expect([gone, Boolean(screen.queryByText("m", { includeHiddenElements: true }))]).toEqual([false, true]);
    await act(() => new Promise((resolve) => setTimeout(resolve, 400)));
    expect([gone, Boolean(screen.queryByText("m", { includeHiddenElements: true }))]).toEqual([true, false]);
  });
});
