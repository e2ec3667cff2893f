import { showOverlay } from "@/navigation/helpers";

/** Shows a short message that disappears by itself and does not block touches. */
export const showToast = (text: string) => void showOverlay("Toast", { text });
