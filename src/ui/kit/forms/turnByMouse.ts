import type { ScrollView } from "react-native";

/** Phones turn their wheels by touch. */
export function turnByMouse(_wheel: ScrollView | null, _row: number): (() => void) | undefined {
  return undefined;
}
