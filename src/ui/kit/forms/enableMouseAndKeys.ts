import type { ScrollViewInstance } from "react-native";

/** Phones turn their wheels by touch. */
export function enableMouseAndKeys(_wheel: ScrollViewInstance, _row: number): (() => void) | undefined {
  return undefined;
}
