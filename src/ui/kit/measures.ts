import { Dimensions, type View } from "react-native";
import { TopBar } from "@/constants/general";

export interface LayoutMeasurement {
  x: number;
  y: number;
  width: number;
  height: number;
  pageX: number;
  pageY: number;
}

/** Where a view stands in its parent (`x`, `y`) and on the screen (`pageX`, `pageY`). */
export function measureLayout(view: View | null | undefined): Promise<LayoutMeasurement> | undefined {
  if (!view) return undefined;
  return new Promise((resolve) =>
    view.measure((x, y, width, height, pageX, pageY) => resolve({ x, y, width, height, pageX, pageY })),
  );
}

/** The start of a box beside an anchor: after it when there is room, else before it, else on it. */
function placeBeside(anchor: number, size: number, gap: number, room: number) {
  if (size + gap <= room - anchor) return anchor + gap;
  return size + gap <= anchor ? anchor - size - gap : anchor;
}

/** Top left corner of a tooltip beside an anchor point; nothing when the screen is smaller than the tooltip. */
export function calcTooltipPosition(
  anchorX: number,
  anchorY: number,
  width: number,
  height: number,
  offset: { horizontal?: number; vertical?: number } = {},
): { x: number; y: number } | undefined {
  const screen = Dimensions.get("screen");
  if (!screen.width || !screen.height || screen.width < width || screen.height < height) return undefined;
  return {
    x: placeBeside(anchorX, width, offset.horizontal ?? 0, screen.width),
    y: placeBeside(anchorY, height, offset.vertical ?? 0, screen.height),
  };
}

export const getTopBarTitleMaxWidth = (screenWidth: number) =>
  (screenWidth - 2 * TopBar.PaddingHorizontal) / 2;
