import { fireEvent, render, renderHook, screen } from "@testing-library/react-native";
import { Fragment } from "react";
import { AppState, DeviceEventEmitter, Platform, TextInput } from "react-native";

import { SECOND } from "@/constants/general";
import { makeEntry, provideScreens, setRoot, showModal } from "@/navigation/nav";
import type { TextInputRef } from "@/platform/text";

import { NumberInput } from "./NumberInput";
import { useFieldBlur } from "./useFieldBlur";

test.each([
  ["a reminder", { staysOnTop: true }, 0],
  ["a page that the user opened", {}, 1],
])("a field counts as left only under a screen that the user opened: %s", (_, options, callCount) => {
  provideScreens({ Page: async () => ({ default: () => null }) }, Fragment, () => {});
  void setRoot("root", [{ id: "root", entries: [makeEntry("Page")] }]);
  const callback = jest.fn();
  render(<NumberInput aria-label="数值" callback={callback} />);
  const box = screen.getByLabelText("数值");
  fireEvent(box, "focus");
  fireEvent.changeText(box, "4");
  showModal(makeEntry("Page", {}, options));
  fireEvent(box, "blur");
  expect(callback).toHaveBeenCalledTimes(callCount);
});

test.each([
  ["hides the keyboard", "active", [], 1],
  ["leaves the app", "background", [], 0],
  ["changes to another keyboard", "active", ["keyboardDidShow"], 0],
] as const)("Android: whether a field loses the focus when the user %s", (_, state, later, count) => {
  jest.useFakeTimers();
  jest.replaceProperty(Platform, "OS", "android");
  AppState.currentState = state;
  const blur = jest.fn();
  renderHook(() => useFieldBlur({ current: { blur } as unknown as TextInputRef }, () => {}));
  DeviceEventEmitter.emit("keyboardDidHide");
  jest.advanceTimersByTime(SECOND);
  later.forEach((event) => DeviceEventEmitter.emit(event, {}));
  jest.runAllTimers();
  expect(blur).toHaveBeenCalledTimes(count);
});

test("Android: a field that the user enters after the keyboard was hidden keeps the focus", () => {
  jest.useFakeTimers();
  jest.replaceProperty(Platform, "OS", "android");
  AppState.currentState = "active";
  const field = { blur: jest.fn() } as unknown as TextInputRef;
  renderHook(() => useFieldBlur({ current: field }, () => {}));
  DeviceEventEmitter.emit("keyboardDidHide");
  jest.spyOn(TextInput.State, "currentlyFocusedInput").mockReturnValue(field);
  jest.runAllTimers();
  expect(field.blur).not.toHaveBeenCalled();
});
