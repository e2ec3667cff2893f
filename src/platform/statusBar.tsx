import { useLayoutEffect, useSyncExternalStore } from "react";
import { Platform, StatusBar as NativeStatusBar } from "react-native";

interface Props {
  barStyle: "dark-content" | "light-content";
  hidden?: boolean;
}

let drawn: Props[] = [];
const listeners = new Set<() => void>();

function setDrawn(next: Props[]) {
  drawn = next;
  listeners.forEach((listener) => listener());
}

function watch(listener: () => void) {
  listeners.add(listener);
  return () => void listeners.delete(listener);
}

/** Sets the phone's status bar while it is drawn. Of several, the last one counts. */
export function StatusBar({ barStyle, hidden }: Props) {
  useLayoutEffect(() => {
    const own = { barStyle, hidden };
    setDrawn([...drawn, own]);
    return () => setDrawn(drawn.filter((other) => other !== own));
  }, [barStyle, hidden]);
  return <NativeStatusBar barStyle={barStyle} hidden={hidden} showHideTransition="slide" />;
}

/** For each screen of a phone's own stack: iPhones ask the one on top, and pass over what React Native says. */
export function useScreenStatusBar() {
  const isLight = useSyncExternalStore(watch, () => drawn.at(-1)?.barStyle === "light-content");
  const isHidden = useSyncExternalStore(watch, () => drawn.some(({ hidden }) => hidden));
  if (Platform.OS !== "ios") return {};
  return { statusBarStyle: isLight ? "light" : "dark", statusBarHidden: isHidden } as const;
}
