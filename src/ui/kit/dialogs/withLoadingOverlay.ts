import { SECOND } from "@/constants/general";
import { dismissOverlay, showOverlay } from "@/navigation/helpers";

/** Covers the screen with a loading indicator if the promise takes longer than half a second. */
export async function withLoadingOverlay<T>(pending: Promise<T>): Promise<T> {
  let overlay: Promise<string> | undefined;
  const timer = setTimeout(
    () => (overlay = showOverlay("FourBallsLoading", { blocksTouches: true })),
    SECOND / 2,
  );
  try {
    return await pending;
  } finally {
    clearTimeout(timer);
    void overlay?.then(dismissOverlay);
  }
}
