import { SECOND } from "@/constants/general";
import { loadFonts } from "@/platform/fonts";

import iconfont from "@assets/fonts/iconfont.ttf";
import taskTypeIcon from "@assets/fonts/taskTypeIcon.ttf";

const LONGEST_WAIT = 2 * SECOND;

/** Awaited before the first screen shows. The app is of use without icons too: it never fails, and takes no longer. */
export function loadIconFonts(): Promise<void> {
  return new Promise((resolve) => {
    const timer = setTimeout(resolve, LONGEST_WAIT);
    void loadFonts({ iconfont, taskTypeIcon })
      .catch(() => {})
      .then(() => {
        clearTimeout(timer);
        resolve();
      });
  });
}
