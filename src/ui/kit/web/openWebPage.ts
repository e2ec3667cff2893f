import { Platform } from "react-native";

import { showModal } from "@/navigation/helpers";
import type { PropsOf } from "@/navigation/nav";
import { openLink } from "@/platform/links";

/**
 * Within apps phones refuse pages that are not encrypted: those go to the phone's browser. Where the app runs in one, a
 * page gets a tab of its own, since most refuse to be shown inside another.
 */
export function openWebPage(props: PropsOf<"WebPage">) {
  if (Platform.OS === "web" || /^http:/i.test(props.uri)) void openLink(props.uri);
  else showModal("WebPage", props);
}
