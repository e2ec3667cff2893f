import { StyleSheet, View, type ViewProps } from "react-native";

import { COLUMN_WIDTH } from "./column";

const isScrollable = (element: Element) =>
  element.scrollHeight > element.clientHeight && /auto|scroll/.test(getComputedStyle(element).overflowY);

/**
 * The space beside the column in a wide browser window. A click there closes an open menu or sheet, like a click on its
 * backdrop, which covers only the column. The mouse wheel scrolls the page in the column.
 */
export function ColumnMargin() {
  const pressBackdrop = () => {
    // No menu or sheet reaches this corner. A backdrop is an empty element that can be pressed.
    const right = (window.innerWidth + COLUMN_WIDTH) / 2;
    const corner = document.elementFromPoint(right - 1, 0) as HTMLElement | null;
    if (corner?.matches("[tabindex]:empty")) corner.click();
  };
  const scrollColumn = ({ deltaY, ctrlKey }: WheelEvent) => {
    if (ctrlKey) return;
    let element = document.elementFromPoint(window.innerWidth / 2, window.innerHeight / 2);
    while (element && !isScrollable(element)) element = element.parentElement;
    element?.scrollBy({ top: deltaY });
  };
  return (
    <View
      {...({ onClick: pressBackdrop, onWheel: scrollColumn } as ViewProps)}
      style={StyleSheet.absoluteFill}
    />
  );
}
