import { StyleSheet, View, type ViewProps } from "react-native";

import { COLUMN_WIDTH } from "./column";

/**
 * The space beside the column in a wide browser window. A click there closes an open menu or sheet, like a click on its
 * backdrop, which covers only the column.
 */
export function ColumnMargin() {
  const pressBackdrop = () => {
    // No menu or sheet reaches this corner. A backdrop is an empty element that can be pressed.
    const right = (window.innerWidth + COLUMN_WIDTH) / 2;
    const corner = document.elementFromPoint(right - 1, 0) as HTMLElement | null;
    if (corner?.matches("[tabindex]:empty")) corner.click();
  };
  return <View {...({ onClick: pressBackdrop } as ViewProps)} style={StyleSheet.absoluteFill} />;
}
