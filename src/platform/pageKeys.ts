import type { ViewInstance } from "react-native";

export interface PageKeys {
  turn: (by: -1 | 1) => void;
  scroll: (by: { x: number; y: number }) => void;
  close: () => void;
}

/** Phones turn pages by fingers. */
export const listenToPageKeys = (_view: ViewInstance | null, _keys: PageKeys) => () => {};
