import { StyleSheet, View, type ViewProps } from "react-native";

import { COLUMN_WIDTH } from "./column";

/** Matches the backdrop of a menu or sheet: an empty element that can be pressed. Some are buttons named "关闭". */
export const BACKDROP = ":is(div[tabindex='-1'], [aria-label='关闭']):empty";

/**
 * The space beside the column in a wide browser window. A click there closes an open menu or sheet, like a click on its
 * backdrop, which covers only the column.
 */
export function ColumnMargin() {
  const pressBackdrop = (event: { preventDefault: () => void }) => {
    // No menu or sheet reaches this corner.
    const right = (window.innerWidth + COLUMN_WIDTH) / 2;
    const corner = document.elementFromPoint(right - 1, 0) as HTMLElement | null;
    if (!corner?.matches(BACKDROP)) return;
    event.preventDefault();
    corner.click();
  };
  const presses = { onClick: pressBackdrop, onContextMenu: pressBackdrop } as ViewProps;
  return <View {...presses} style={StyleSheet.absoluteFill} />;
}
