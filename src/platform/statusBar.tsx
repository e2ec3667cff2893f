import { useLayoutEffect, useSyncExternalStore } from "react";
import { Platform, StatusBar as NativeStatusBar } from "react-native";

interface Props {
  barStyle: "dark-content" | "light-content";
  hidden?: boolean;
}

let statusBars: Props[] = [];
const listeners = new Set<() => void>();

function setStatusBars(next: Props[]) {
  statusBars = next;
  listeners.forEach((listener) => listener());
}

function watch(listener: () => void) {
  listeners.add(listener);
  return () => void listeners.delete(listener);
}

/** Sets the phone's status bar while the component is mounted. If there are several, the last one counts. */
export function StatusBar({ barStyle, hidden }: Props) {
  useLayoutEffect(() => {
    const statusBar = { barStyle, hidden };
    setStatusBars([...statusBars, statusBar]);
    return () => setStatusBars(statusBars.filter((other) => other !== statusBar));
  }, [barStyle, hidden]);
  return <NativeStatusBar barStyle={barStyle} hidden={hidden} showHideTransition="slide" />;
}

/** Returns props for the screens of a native stack: iPhones ask the top one, and ignore React Native's setting. */
export function useScreenStatusBar() {
  const isLight = useSyncExternalStore(watch, () => statusBars.at(-1)?.barStyle === "light-content");
  const isHidden = useSyncExternalStore(watch, () => statusBars.some(({ hidden }) => hidden));
  if (Platform.OS !== "ios") return {};
  return { statusBarStyle: isLight ? "light" : "dark", statusBarHidden: isHidden } as const;
}
