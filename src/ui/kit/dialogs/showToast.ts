import { showOverlay } from "@/navigation/helpers";

/** A short message that goes by itself and blocks nothing. */
export const showToast = (text: string) => void showOverlay("Toast", { text });
