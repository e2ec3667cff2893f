import { Platform } from "react-native";

import { showModal } from "@/navigation/helpers";
import type { PropsOf } from "@/navigation/nav";
import { openLink } from "@/platform/links";

/**
 * Opens a web page in the app. Unencrypted pages open in the phone's browser, because phones block them inside apps. If
 * the app itself runs in a browser, the page opens in a new tab, because most pages refuse to be embedded.
 */
export function openWebPage(props: PropsOf<"WebPage">) {
  if (Platform.OS === "web" || /^http:/i.test(props.uri)) void openLink(props.uri);
  else showModal("WebPage", props);
}
