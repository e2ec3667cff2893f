import { render, screen } from "@testing-library/react-native";
import type { ReactNode } from "react";
import { Platform, Text } from "react-native";

import { StatusBar, useScreenStatusBar } from "./statusBar";

const Screen = () => <Text>{JSON.stringify(useScreenStatusBar())}</Text>;

const draw = (gallery?: ReactNode) => (
  <>
    <Screen />
    <StatusBar barStyle="dark-content" />
    {gallery}
  </>
);

test("an iPhone's screens take the style of the last mounted status bar", () => {
  const expectBar = (bar: object) => screen.getByText(JSON.stringify(Platform.OS === "ios" ? bar : {}));
  const { rerender } = render(draw());
  expectBar({ statusBarStyle: "dark", statusBarHidden: false });
  rerender(draw(<StatusBar barStyle="light-content" hidden />));
  expectBar({ statusBarStyle: "light", statusBarHidden: true });
  rerender(draw());
  expectBar({ statusBarStyle: "dark", statusBarHidden: false });
});
