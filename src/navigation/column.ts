import { useContext, useEffect } from "react";
import { Platform, useWindowDimensions } from "react-native";

import { mergeOptions } from "./nav";
import { ScreenId } from "./useLeaveQuestion";

/** In a wide browser window the app is one column, so that related content stays close together. */
export const COLUMN_WIDTH = 560;

/** Returns the size of a screen, which is narrower than a wide browser window. */
export function useScreenSize() {
  const { width, height } = useWindowDimensions();
  return { width: Platform.OS === "web" ? Math.min(width, COLUMN_WIDTH) : width, height };
}

/** Lets a screen use the whole window, for example for charts. */
export function useFullWindowWidth() {
  const screenId = useContext(ScreenId);
  useEffect(() => {
    const set = (wide: boolean) => mergeOptions(screenId, { layout: { wide } });
    set(true);
    // The screen can stay open without the component that needs the width.
    return () => set(false);
  }, [screenId]);
}
