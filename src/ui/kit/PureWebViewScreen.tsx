import { StyleSheet } from "react-native";
import { popTopScreen } from "@/navigation/helpers";
import type { ScreenProps } from "@/navigation/nav";
import { WebView } from "@/platform/webView";
import { BackButton } from "@/ui/kit/BackButton";
import { ScreenContainer } from "@/ui/kit/ScreenContainer";
import { TitleBar } from "@/ui/kit/TitleBar";

/** A plain web page with a fixed title, such as an agreement. */
export default function PureWebViewScreen({ title, uri }: ScreenProps<{ title: string; uri: string }>) {
  return (
    <ScreenContainer backgroundColor="#F5F6F7">
      <TitleBar title={title} leftButtons={<BackButton backAction={popTopScreen} />} />
      <WebView uri={uri} style={styles.page} />
    </ScreenContainer>
  );
}

const styles = StyleSheet.create({ page: { flex: 1 } });
