import { Platform, StatusBar } from "react-native";

import { Colors } from "@/constants/theme";

export const StatusDarkBar = "dark-content";
export const StatusLightBar = "light-content";

interface Props {
  barStyle?: typeof StatusDarkBar | typeof StatusLightBar;
}

/** Sets the phone's status bar while the screen that places it is shown. */
export function AppStatusBar({ barStyle = StatusDarkBar }: Props) {
  return Platform.OS === "android" ? (
    <StatusBar barStyle={barStyle} backgroundColor={Colors.surface} />
  ) : (
    <StatusBar barStyle={barStyle} />
  );
}
