import { act, fireEvent, render, screen } from "@testing-library/react-native";
import { Platform } from "react-native";

import { dismissSpecifiedModal } from "@/navigation/helpers";

import OptionsModal from "./OptionsModal";

jest.mock("@/navigation/helpers", () => ({ dismissSpecifiedModal: jest.fn(async () => {}) }));

const platform = Platform.OS;
const log: string[] = [];
const note = (name: string) => () => void log.push(name);

beforeEach(() => {
  jest.useFakeTimers();
  log.length = 0;
  jest.mocked(dismissSpecifiedModal).mockImplementation(async () => void log.push("dismissed"));
});
afterEach(() => {
  jest.useRealTimers();
  Platform.OS = platform;
});

function open() {
  render(
    <OptionsModal
      componentId="sheet"
      items={[
        { text: "复制", action: note("copy") },
        { text: "删除", action: note("delete") },
      ]}
      cancelText="忽略"
      onCancelBtnPress={note("cancel entry")}
      onCancelPress={note("cancelled")}
      handleClose={note("closed")}
    />,
  );
}

const wait = (ms: number) => act(() => jest.advanceTimersByTime(ms));

test("only the first of two quick choices runs, after the sheet has closed", () => {
  Platform.OS = "android";
  open();
  fireEvent.press(screen.getByText("删除"));
  fireEvent.press(screen.getByText("复制"));
  wait(1000);
  expect(log).toEqual(["dismissed", "closed", "delete"]);
});

test("on iOS a choice dismisses the sheet at once and does not report the close", () => {
  Platform.OS = "ios";
  open();
  fireEvent.press(screen.getByText("复制"));
  expect(log).toEqual(["dismissed"]);
  wait(1000);
  expect(log).toEqual(["dismissed", "copy"]);
});

test("the cancel entry runs at once, and no other entry can be chosen while the sheet closes", () => {
  open();
  fireEvent.press(screen.getByText("忽略"));
  wait(110);
  fireEvent.press(screen.getByText("删除"));
  wait(1000);
  expect(log).toEqual(["cancel entry", "cancelled", "dismissed", "closed"]);
});
