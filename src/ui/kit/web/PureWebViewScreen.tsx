import { StyleSheet } from "react-native";

import { Colors } from "@/constants/theme";
import type { ScreenProps } from "@/navigation/nav";
import { WebView } from "@/platform/webView";
import { Page } from "@/ui/kit/pages/Page";

/** A plain web page with a fixed title, such as an agreement. */
export default function PureWebViewScreen({ title, uri }: ScreenProps<{ title: string; uri: string }>) {
  return (
    <Page title={title}>
      <WebView uri={uri} style={styles.page} />
    </Page>
  );
}

const styles = StyleSheet.create({ page: { flex: 1, backgroundColor: Colors.panel } });
