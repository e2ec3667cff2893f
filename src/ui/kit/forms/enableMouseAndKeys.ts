import type { ScrollViewInstance } from "react-native";

/** Does nothing on phones, where wheels are turned by touch. */
export function enableMouseAndKeys(_wheel: ScrollViewInstance, _row: number): (() => void) | undefined {
  return undefined;
}
