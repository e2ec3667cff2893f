import { useContext, useEffect } from "react";
import { Platform, useWindowDimensions } from "react-native";

import { mergeOptions } from "./nav";
import { ScreenId } from "./useLeaveQuestion";

/** In the wide window of a browser the app is one column, so that what belongs together stays together. */
export const COLUMN_WIDTH = 560;

/** How much room a screen has: in a wide browser window less than the window. */
export function useScreenSize() {
  const { width, height } = useWindowDimensions();
  return { width: Platform.OS === "web" ? Math.min(width, COLUMN_WIDTH) : width, height };
}

/** For charts and the like, which are the better the wider they are. */
export function useFullWindowWidth() {
  const screenId = useContext(ScreenId);
  useEffect(() => {
    const set = (wide: boolean) => mergeOptions(screenId, { layout: { wide } });
    set(true);
    // The screen may go on without the part that wanted it.
    return () => set(false);
  }, [screenId]);
}
