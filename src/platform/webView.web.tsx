import { useImperativeHandle } from "react";
import { View } from "react-native";

import type { WebViewHandle, WebViewProps } from "./webView";

export type { WebViewHandle, WebViewProps };

const FILE_SANDBOX = "allow-scripts allow-forms allow-modals allow-downloads allow-popups";
/** Foreign pages may do anything except replace the app. */
const FOREIGN_PAGE_SANDBOX = `${FILE_SANDBOX} allow-same-origin allow-popups-to-escape-sandbox`;

/** The service's pages belong to the app. Files that were uploaded there must not access any of the app's data. */
function getSandbox(uri: string): string | undefined {
  const { origin, pathname } = new URL(uri);
  if (origin !== location.origin) return FOREIGN_PAGE_SANDBOX;
  return /^\/(api|media)\//.test(pathname) ? FILE_SANDBOX : undefined;
}

/** A frame, which shares the history of the whole page, so it never reports that it can go back. */
export function WebView({ uri, style, ref, onProgress, onLoadEnd, onFail, onNavigate }: WebViewProps) {
  useImperativeHandle(ref, () => ({ goBack: () => {} }), []);
  return (
    <View style={style}>
      {/^https?:\/\//i.test(uri) && (
        <iframe
          src={uri}
          title={uri}
          sandbox={getSandbox(uri)}
          style={{ border: 0, flex: 1, width: "100%", height: "100%" }}
          onLoad={({ currentTarget }) => {
            const page = readPage(currentTarget);
            // The browser's offline page and error pages would stay when the network or the service is back.
            if (page ? page.isError : !navigator.onLine) return onFail?.(!!page);
            onProgress?.(1);
            onLoadEnd?.(page?.title ?? "");
            onNavigate?.({ url: page?.url ?? uri, canGoBack: false });
          }}
        />
      )}
    </View>
  );
}

/** Returns null for pages of other addresses, which hide their title and address. */
function readPage(frame: HTMLIFrameElement) {
  const page = frame.contentDocument;
  if (!page) return null;
  const timing = frame.contentWindow?.performance.getEntriesByType("navigation")[0];
  const status = (timing as PerformanceNavigationTiming | undefined)?.responseStatus ?? 0;
  // Some browsers, such as Safari, don't report the status. There, the service's own error responses are known by their
  // type, and those of a gateway by their title, such as "502 Bad Gateway".
  const isError =
    status >= 400 ||
    page.contentType === "application/json" ||
    (!status && /^50[234] .*(Gateway|Unavailable)/.test(page.title));
  return { title: page.title, url: page.URL, isError };
}
