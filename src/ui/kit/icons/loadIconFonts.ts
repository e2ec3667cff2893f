import { SECOND } from "@/constants/general";
import { loadFonts } from "@/platform/fonts";

import iconfont from "@assets/fonts/iconfont.ttf";
import taskTypeIcon from "@assets/fonts/taskTypeIcon.ttf";

const LONGEST_WAIT = 2 * SECOND;

/** The first screen waits for this, but for `LONGEST_WAIT` at most. Never rejects: the app works without icons. */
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
