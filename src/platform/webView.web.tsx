import { useImperativeHandle } from "react";
import { View } from "react-native";

import type { WebViewHandle, WebViewProps } from "./webView";

export type { WebViewHandle, WebViewProps };

const FILE = "allow-scripts allow-forms allow-modals allow-downloads allow-popups";
/** Foreign pages may do all but take the place of the app. */
const FOREIGN_PAGE = `${FILE} allow-same-origin allow-popups-to-escape-sandbox`;

/** Pages of the service are the app's own; what somebody has uploaded there gets at nothing of the app's. */
function getSandbox(uri: string): string | undefined {
  const { origin, pathname } = new URL(uri);
  if (origin !== location.origin) return FOREIGN_PAGE;
  return /^\/(api|media)\//.test(pathname) ? FILE : undefined;
}

/** A frame. It shares the history of the whole page, so it never reports a way back of its own. */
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
            // The browser's own page about the missing network would stay when that is back, and what the service
            // refuses is data for nobody's eyes.
            if (page ? page.contentType === "application/json" : !navigator.onLine) return onFail?.(!!page);
            onProgress?.(1);
            onLoadEnd?.(page?.title ?? "");
            onNavigate?.({ url: page?.url ?? uri, canGoBack: false });
          }}
        />
      )}
    </View>
  );
}

/** Pages of other addresses keep their title and address to themselves. */
function readPage(frame: HTMLIFrameElement) {
  const page = frame.contentDocument;
  return page && { title: page.title, url: page.URL, contentType: page.contentType };
}
