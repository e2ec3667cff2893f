import type { ViewInstance } from "react-native";

import type { PageKeys } from "./pageKeys";

/** The arrows turn pages and Escape leaves them, unless something else covers the view. */
export function listenToPageKeys(view: ViewInstance | null, { turn, close }: PageKeys) {
  const node = view as unknown as HTMLElement;
  const onKey = ({ key, isComposing }: KeyboardEvent) => {
    if (isComposing || node.closest("[inert]")) return;
    if (key === "ArrowLeft") turn(-1);
    else if (key === "ArrowRight") turn(1);
    else if (key === "Escape") close();
  };
  window.addEventListener("keydown", onKey);
  return () => window.removeEventListener("keydown", onKey);
}
