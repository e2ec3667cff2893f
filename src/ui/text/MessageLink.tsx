import type { MouseEvent, ReactNode } from "react";
import { StyleSheet } from "react-native";

import { getCurrentServerUrl } from "@/client/storedSession";
import { matchDeepLink, normalizeProtocol } from "@/common/urls";
import { Colors } from "@/constants/theme";
import { useIntl } from "@/i18n/IntlProvider";
import { alert } from "@/navigation/alert";
import { openLink } from "@/platform/links";
import { Text, type TextProps } from "@/platform/text";
import { getAutolinkedUrlSchemes, getConfig, getCurrentUrl } from "@/store/general/selectors";
import { useStore } from "@/store/hooks";
import { useGuardedPress } from "@/ui/kit/buttons/useGuardedPress";
import { showCopyMenu } from "@/ui/kit/dialogs/copyAndShowResult";
import { openWebPage } from "@/ui/kit/web/openWebPage";

interface Props {
  href: string;
  /** Called when the link leads to a message on the app's own service. */
  onPermalinkPress?: (postId: string, teamName: string) => void;
  children: ReactNode;
}

/** A link within a message: a tap opens it, a long press offers to copy it. */
export function MessageLink({ href, onPermalinkPress, children }: Props) {
  const store = useStore();
  const { formatMessage } = useIntl();

  const open = useGuardedPress(async () => {
    const state = store.getState();
    const address = normalizeProtocol(href);
    const serverUrl = getCurrentUrl(state) || (await getCurrentServerUrl()) || "";
    const permalink = matchDeepLink(address, serverUrl, getConfig(state).SiteURL ?? "");
    if (permalink) {
      onPermalinkPress?.(permalink.postId, permalink.teamName);
    } else if (/^https?:\/\//i.test(address)) {
      openWebPage({ uri: address, defaultTitle: address, useWebTitle: true });
    } else if (!(await openLink(address, getAutolinkedUrlSchemes(state)))) {
      alert(
        formatMessage({ id: "mobile.server_link.error.title" }),
        formatMessage({
          id: "mobile.server_link.error.text",
        }),
      );
    }
  });

  /** In browsers, the middle mouse button opens links, too. */
  const middleButton = {
    // Otherwise, the browser would start to scroll.
    onMouseDown: (event: MouseEvent) => event.button === 1 && event.preventDefault(),
    // On Linux, it would also paste the selected text into the focused field.
    onMouseUp: (event: MouseEvent) => event.button === 1 && event.preventDefault(),
    onAuxClick: ({ button }: MouseEvent) => button === 1 && open(),
  } as TextProps;
  const copy = () => showCopyMenu(formatMessage({ id: "mobile.markdown.link.copy_url" }), href);

  return (
    <Text accessibilityRole="link" style={styles.link} onPress={open} onLongPress={copy} {...middleButton}>
      {children}
    </Text>
  );
}

const styles = StyleSheet.create({ link: { color: Colors.link } });
