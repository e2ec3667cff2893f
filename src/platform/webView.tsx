import { type Ref, useImperativeHandle, useRef } from "react";
import { type StyleProp, View, type ViewStyle } from "react-native";
import { WebView as NativeWebView } from "react-native-webview";

import { openLink } from "./links";

export interface WebViewHandle {
  goBack(): void;
}

export interface WebViewProps {
  /** Only web pages are shown; anything else leaves the view empty. Another `key` loads the page anew. */
  uri: string;
  style?: StyleProp<ViewStyle>;
  ref?: Ref<WebViewHandle>;
  /** From 0 to 1. */
  onProgress?(fraction: number): void;
  /** A page has loaded; its title is empty when it has none. */
  onLoadEnd?(title: string): void;
  /** A page could not be reached, or came with an error (`isAnswered`); what the view shows then is not the app's. */
  onFail?(isAnswered: boolean): void;
  onNavigate?(state: { url: string; canGoBack: boolean }): void;
}

/** A web page that shares the cookies of the app's own requests. */
export function WebView({ uri, style, ref, onProgress, onLoadEnd, onFail, onNavigate }: WebViewProps) {
  const view = useRef<NativeWebView<object>>(null);
  useImperativeHandle(ref, () => ({ goBack: () => view.current?.goBack() }), []);
  if (!isWebPage(uri)) return <View style={style} />;
  return (
    <NativeWebView<object>
      ref={view}
      source={{ uri }}
      style={style}
      sharedCookiesEnabled
      thirdPartyCookiesEnabled
      allowFileAccess={false}
      setSupportMultipleWindows={false}
      // The library hands addresses that are not listed here to the system, whatever they open.
      originWhitelist={["*"]}
      onShouldStartLoadWithRequest={({ url, isTopFrame }) => {
        // The phone would refuse to go on from an encrypted page to one that is not.
        const isRefused = /^https:/i.test(uri) && /^http:/i.test(url);
        // Android asks for whole pages alone, and says nothing of frames.
        if ((isWebPage(url) && !isRefused) || isTopFrame === false || url === "about:blank") return true;
        void openLink(url);
        return false;
      }}
      onLoadProgress={({ nativeEvent }) => onProgress?.(nativeEvent.progress)}
      onLoad={({ nativeEvent }) => onLoadEnd?.(nativeEvent.title)}
      onError={() => onFail?.(false)}
      onHttpError={() => onFail?.(true)}
      onNavigationStateChange={({ url, canGoBack }) => onNavigate?.({ url, canGoBack })}
    />
  );
}

function isWebPage(url: string): boolean {
  return /^https?:\/\//i.test(url);
}
