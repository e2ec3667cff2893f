import type { ViewInstance } from "react-native";

import type { PageKeys } from "./pageKeys";

const LINE = 60;

/**
 * Turns pages with the left and right arrow keys and closes the view with Escape, unless something covers it. The other
 * arrow keys and the mouse wheel scroll what is higher than the view.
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
  // With "Ctrl", which browsers also report for a pinch on a trackpad, the wheel zooms the whole window.
  const onWheel = ({ ctrlKey, deltaX, deltaY }: WheelEvent) => ctrlKey || scroll({ x: deltaX, y: deltaY });
  window.addEventListener("keydown", onKey);
  node.addEventListener("wheel", onWheel, { passive: true });
  return () => {
    window.removeEventListener("keydown", onKey);
    node.removeEventListener("wheel", onWheel);
  };
}
