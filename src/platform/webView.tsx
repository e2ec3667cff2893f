import { type Ref, useImperativeHandle, useRef } from "react";
import { type StyleProp, View, type ViewStyle } from "react-native";
import { WebView as NativeWebView } from "react-native-webview";

import { openLink } from "./links";

export interface WebViewHandle {
  goBack(): void;
}

export interface WebViewProps {
  /** Only web pages are shown; anything else leaves the view empty. A new `key` reloads the page. */
  uri: string;
  style?: StyleProp<ViewStyle>;
  ref?: Ref<WebViewHandle>;
  /** From 0 to 1. */
  onProgress?(fraction: number): void;
  /** Called when a page has loaded. The title is empty when the page has none. */
  onLoadEnd?(title: string): void;
  /**
   * Called when a page cannot be reached, has an error status (`isAnswered`), or was ended by the phone. The view then
   * shows an error page or nothing.
   */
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
      // The library would hand all addresses that are not listed here to the system, whatever they open.
      originWhitelist={["*"]}
      onShouldStartLoadWithRequest={({ url, isTopFrame }) => {
        // Phones refuse to go from an encrypted page to an unencrypted one, so the system opens the latter.
        const isRefused = /^https:/i.test(uri) && /^http:/i.test(url);
        // Android asks only for whole pages, not for frames, and leaves out `isTopFrame`.
        if ((isWebPage(url) && !isRefused) || isTopFrame === false || url === "about:blank") return true;
        void openLink(url);
        return false;
      }}
      onLoadProgress={({ nativeEvent }) => onProgress?.(nativeEvent.progress)}
      onLoad={({ nativeEvent }) => onLoadEnd?.(nativeEvent.title)}
      onError={() => onFail?.(false)}
      onHttpError={() => onFail?.(true)}
      // Phones end pages to save memory, mostly while the app is in the background. Only a new view shows them again.
      onRenderProcessGone={() => onFail?.(false)}
      onContentProcessDidTerminate={() => onFail?.(false)}
      onNavigationStateChange={({ url, canGoBack }) => onNavigate?.({ url, canGoBack })}
    />
  );
}

function isWebPage(url: string): boolean {
  return /^https?:\/\//i.test(url);
}
