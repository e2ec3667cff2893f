import type { ViewInstance } from "react-native";

export interface PageKeys {
  turn: (by: -1 | 1) => void;
  scroll: (by: { x: number; y: number }) => void;
  close: () => void;
}

/** On phones, pages are turned by touch. */
export const listenToPageKeys = (_view: ViewInstance | null, _keys: PageKeys) => () => {};
