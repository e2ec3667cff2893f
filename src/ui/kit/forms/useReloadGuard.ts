import { useEffect } from "react";

import { preventReload } from "@/platform/preventReload";

/** Protects input from a restart of the app, such as an accidental reload, even where going back asks no question. */
export function useReloadGuard(hasInput: boolean) {
  useEffect(() => (hasInput ? preventReload() : undefined), [hasInput]);
}
