import { useEffect } from "react";

import { keepPage } from "@/platform/keepPage";

/** Keeps input from a reload in the browser, which is easily hit by mistake, also where the way back asks nothing. */
export function useKeptPage(hasInput: boolean) {
  useEffect(() => (hasInput ? keepPage() : undefined), [hasInput]);
}
