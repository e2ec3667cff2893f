import { useEffect } from "react";

import { keepPage } from "@/platform/keepPage";

/** Keeps input from a new start of the app, such as a reload hit by mistake, also where the way back asks nothing. */
export function useKeptPage(hasInput: boolean) {
  useEffect(() => (hasInput ? keepPage() : undefined), [hasInput]);
}
