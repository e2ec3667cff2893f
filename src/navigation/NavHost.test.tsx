import "react-native-gesture-handler/jestSetup";

import { act, render } from "@testing-library/react-native";

import { hideSplash } from "@/platform/splash";

import { NavHost } from "./NavHost";

jest.mock(
  "react-native-safe-area-context",
  () => jest.requireActual("react-native-safe-area-context/jest/mock").default,
);
jest.mock("@/platform/splash");

test("a slow launch hides the splash screen before it has finished", () => {
  jest.useFakeTimers();
  render(<NavHost />);
  act(() => jest.advanceTimersByTime(1000));
  expect(hideSplash).not.toHaveBeenCalled();
  act(() => jest.advanceTimersByTime(2000));
  expect(hideSplash).toHaveBeenCalled();
});
