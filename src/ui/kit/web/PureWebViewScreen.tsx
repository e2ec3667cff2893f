import { useState } from "react";
import { StyleSheet } from "react-native";

import { Colors } from "@/constants/theme";
import type { ScreenProps } from "@/navigation/nav";
import { WebView } from "@/platform/webView";
import { LoadFailed } from "@/ui/kit/pages/LoadFailed";
import { Page } from "@/ui/kit/pages/Page";

/** A plain web page with a fixed title, such as an agreement. */
export default function PureWebViewScreen({ title, uri }: ScreenProps<{ title: string; uri: string }>) {
  // In China, iPhones refuse an app's first request until the user allows the app to use the network.
  const [isUnreachable, setUnreachable] = useState(false);
  return (
    <Page title={title}>
      {isUnreachable ? (
        <LoadFailed onRetry={() => setUnreachable(false)} />
      ) : (
        <WebView uri={uri} style={styles.page} onFail={(isAnswered) => setUnreachable(!isAnswered)} />
      )}
    </Page>
  );
}

const styles = StyleSheet.create({ page: { flex: 1, backgroundColor: Colors.panel } });
