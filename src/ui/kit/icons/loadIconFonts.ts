import { loadFonts } from "@/platform/fonts";

import iconfont from "@assets/fonts/iconfont.ttf";
import taskTypeIcon from "@assets/fonts/taskTypeIcon.ttf";

/** Awaited before the first screen shows. The app is of use without icons too, so it never fails. */
export const loadIconFonts = () => loadFonts({ iconfont, taskTypeIcon }).catch(() => {});
