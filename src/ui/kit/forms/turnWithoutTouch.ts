import type { ScrollView } from "react-native";

/** Phones turn their wheels by touch. */
export function turnWithoutTouch(_wheel: ScrollView, _row: number): (() => void) | undefined {
  return undefined;
}
