import { useEffect } from "react";

import { preventReload } from "@/platform/preventReload";

/** Keeps input from a new start of the app, such as a reload hit by mistake, also where the way back asks nothing. */
export function useReloadGuard(hasInput: boolean) {
  useEffect(() => (hasInput ? preventReload() : undefined), [hasInput]);
}
