import "react-native-gesture-handler/jestSetup";

import { act, fireEvent, render, screen } from "@testing-library/react-native";
import { Fragment } from "react";
import { Keyboard, StyleSheet, View, type ViewInstance, type ViewStyle } from "react-native";

import { makeEntry, provideScreens, setRoot } from "@/navigation/nav";
import { NavHost } from "@/navigation/NavHost";
import { Text } from "@/platform/text";

import { askInPopover } from "./askInPopover";
import Popover from "./Popover";

jest.mock(
  "react-native-safe-area-context",
  () => jest.requireActual("react-native-safe-area-context/jest/mock").default,
);

test("a choice is reported once, after the menu has closed", async () => {
  const Page = () => <Text>页面</Text>;
  provideScreens(
    { Popover: async () => ({ default: Popover }), Page: async () => ({ default: Page }) },
    Fragment,
    jest.fn(),
  );
  render(<NavHost />);
  await act(() => setRoot("root", [{ id: "root", entries: [makeEntry("Page")] }]));

  const answers: unknown[] = [];
  const open = () =>
    act(async () => {
      const row = (choose: (name: string) => void) => <Text onPress={() => choose("复制")}>复制</Text>;
      void askInPopover({} as ViewInstance, row).then((name) =>
        answers.push(name, !!screen.queryByText("复制")),
      );
    });
  await open();
  const row = await screen.findByText("复制");
  fireEvent.press(row);
  fireEvent.press(row);
  expect(answers).toEqual([]);
  await act(() => new Promise((resolve) => setTimeout(resolve, 400)));
  expect(answers).toEqual(["复制", false]);
});

test("a menu that closes the keyboard follows its message", () => {
  jest.useFakeTimers();
  const listen = jest.spyOn(Keyboard, "addListener");
  const place = { x: 0, y: 0, width: 390, height: 800 };
  const anchor = { ...place, y: 200, height: 40 };
  Object.assign(View.prototype, { getBoundingClientRect: () => place });
  const view = { getBoundingClientRect: () => anchor } as ViewInstance;
  render(
    <Popover componentId="menu" anchor={view} close={() => {}}>
      <Text>复制</Text>
    </Popover>,
  );
  const menu = screen.UNSAFE_getByProps({ role: "menu" });
  fireEvent(screen.root, "layout");
  fireEvent(menu, "layout", { nativeEvent: { layout: { width: 100, height: 50 } } });
  act(() => jest.runAllTimers());
  const getTop = () => StyleSheet.flatten<ViewStyle>(menu.props.style)?.top;
  expect(getTop()).toBe(142);

  const [, onHide] = listen.mock.lastCall!;
  // Android calls this when the keyboard begins to move.
  act(() => onHide({} as never));
  anchor.y = 500;
  act(() => jest.runAllTimers());
  expect(getTop()).toBe(442);
});
