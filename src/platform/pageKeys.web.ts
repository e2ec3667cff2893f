import type { ViewInstance } from "react-native";

import type { PageKeys } from "./pageKeys";

const LINE = 60;

/**
 * The arrows turn pages and Escape leaves them, unless something else covers the view. What is higher than the view is
 * scrolled as any page.
 */
export function listenToPageKeys(view: ViewInstance | null, { turn, scroll, close }: PageKeys) {
  const node = view as unknown as HTMLElement;
  const onKey = ({ key, isComposing }: KeyboardEvent) => {
    if (isComposing || node.closest("[inert]")) return;
    if (key === "ArrowLeft") turn(-1);
    else if (key === "ArrowRight") turn(1);
    else if (key === "ArrowUp") scroll({ x: 0, y: -LINE });
    else if (key === "ArrowDown") scroll({ x: 0, y: LINE });
    else if (key === "Escape") close();
  };
  // With "Ctrl", and so from two fingers on a trackpad, it enlarges the whole window.
  const onWheel = ({ ctrlKey, deltaX, deltaY }: WheelEvent) => ctrlKey || scroll({ x: deltaX, y: deltaY });
  window.addEventListener("keydown", onKey);
  node.addEventListener("wheel", onWheel, { passive: true });
  return () => {
    window.removeEventListener("keydown", onKey);
    node.removeEventListener("wheel", onWheel);
  };
}
