import { StatusBar } from "@/platform/statusBar";

export const StatusDarkBar = "dark-content";
export const StatusLightBar = "light-content";

interface Props {
  barStyle?: typeof StatusDarkBar | typeof StatusLightBar;
}

/** Sets the style of the phone's status bar. If several are mounted, the last one counts. */
export function AppStatusBar({ barStyle = StatusDarkBar }: Props) {
  return <StatusBar barStyle={barStyle} />;
}
