import "react-native-gesture-handler/jestSetup";

import { act, fireEvent, render, screen } from "@testing-library/react-native";
import { Fragment } from "react";
import type { ViewInstance } from "react-native";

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
