import type { View } from "react-native";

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
