import type { ScrollViewInstance } from "react-native";

/** Phones turn their wheels by touch. */
export function turnWithoutTouch(_wheel: ScrollViewInstance, _row: number): (() => void) | undefined {
  return undefined;
}
