import { useState, type ReactNode, type Ref } from "react";
import { KeyboardAvoidingView, Platform, StyleSheet, View } from "react-native";

import { Colors } from "@/constants/theme";
import { WebView, type WebViewHandle, type WebViewProps } from "@/platform/webView";
import { getCurrentEnterpriseId } from "@/store/enterprise/selectors";
import { useSelector } from "@/store/hooks";
import { BackButton } from "@/ui/kit/bars/BackButton";
import { TitleBar } from "@/ui/kit/bars/TitleBar";
import { LoadFailed } from "@/ui/kit/pages/LoadFailed";
import { CenteredLoading } from "@/ui/kit/pages/Loading";
import { ScreenContainer } from "@/ui/kit/pages/ScreenContainer";
import { useReconnected } from "@/ui/kit/pages/useReconnected";

interface Props {
  uri: string;
  defaultTitle?: string;
  /** Whether the page's own title replaces `defaultTitle` once the page has loaded. */
  useWebTitle?: boolean;
  /**
   * Whether the page is from the service. Its error pages are replaced by a retry button, but those of other sites are
   * shown: they explain the error, or let the user in after a check.
   */
  isOfService?: boolean;
  /** Replaces the title bar. */
  header?: ReactNode;
  setRef?: Ref<WebViewHandle>;
  onNavigationStateChange?: WebViewProps["onNavigate"];
}

/** A web page with a progress bar. It is reloaded when the user switches to another enterprise. */
export default function WebPage({
  uri,
  defaultTitle = "",
  useWebTitle = false,
  isOfService = false,
  header,
  setRef,
  onNavigationStateChange,
}: Props) {
  const enterpriseId = useSelector(getCurrentEnterpriseId);
  const [title, setTitle] = useState(defaultTitle);
  const [progress, setProgress] = useState(0);
  const [status, setStatus] = useState<"loading" | "loaded" | "failed">("loading");
  useReconnected(() => {
    if (status === "failed") setStatus("loading");
  });

  return (
    <ScreenContainer>
      {header ?? <TitleBar title={title} leftButtons={<BackButton />} />}
      {status === "loading" && (
        <View style={styles.line}>
          <View style={[styles.done, { width: `${progress * 100}%` }]} />
        </View>
      )}
      {status === "loading" && !progress && (
        <View style={styles.waiting}>
          <CenteredLoading />
        </View>
      )}
      {status === "failed" ? (
        <LoadFailed onRetry={() => setStatus("loading")} />
      ) : (
        // Android's web views made no room for the keyboard before 2025, and many phones have an old one. Not
        // `KeyboardLayout`, which follows the keyboard step by step: the page scrolls to its field after the first one.
        <KeyboardAvoidingView behavior="padding" enabled={Platform.OS === "android"} style={styles.page}>
          <WebView
            key={enterpriseId}
            ref={setRef}
            uri={uri}
            style={styles.page}
            onProgress={setProgress}
            onLoadEnd={(pageTitle) => {
              setStatus("loaded");
              if (useWebTitle && pageTitle) setTitle(pageTitle);
            }}
            onFail={(isAnswered) => {
              if (isOfService || !isAnswered) setStatus("failed");
            }}
            onNavigate={onNavigationStateChange}
          />
        </KeyboardAvoidingView>
      )}
    </ScreenContainer>
  );
}

const styles = StyleSheet.create({
  page: { flex: 1 },
  waiting: { ...StyleSheet.absoluteFill, zIndex: 1, pointerEvents: "none" },
  line: { height: 1 },
  done: { height: 1, backgroundColor: Colors.primary },
});
