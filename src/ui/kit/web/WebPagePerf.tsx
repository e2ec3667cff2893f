import { useRef, useState } from "react";

import { Colors } from "@/constants/theme";
import type { WebViewHandle } from "@/platform/webView";
import { getConfig } from "@/store/general/selectors";
import { useSelector } from "@/store/hooks";
import { getStorePerfUrl } from "@/store/views/selectors";
import { BackButton } from "@/ui/kit/bars/BackButton";
import { BarTitle } from "@/ui/kit/bars/BarTitle";
import { NavBarLayout } from "@/ui/kit/bars/NavBarLayout";

import WebPage from "./WebPage";

/** The performance tab, which shows pages of the service. The back button goes back through the visited pages. */
export default function WebPagePerf() {
  const homeUrl = useSelector(getConfig).PerfURL ?? "";
  const targetUrl = useSelector(getStorePerfUrl);
  const view = useRef<WebViewHandle>(null);
  const [page, setPage] = useState({ url: "", canGoBack: false });
  // Counts the returns to the home page for which the web view had no history.
  const [returns, setReturns] = useState({ count: 0, from: "" });

  const isHome = (page.url || targetUrl || homeUrl) === homeUrl;
  const back = () => {
    if (page.canGoBack) view.current?.goBack();
    else if (!isHome) setReturns({ count: returns.count + 1, from: targetUrl });
  };
  return (
    <WebPage
      isOfService
      key={`${targetUrl} ${returns.count}`}
      uri={targetUrl && targetUrl !== returns.from ? targetUrl : homeUrl}
      setRef={view}
      onNavigationStateChange={setPage}
      header={
        <NavBarLayout
          leftButtons={
            <BackButton
              backAction={back}
              disabled={isHome}
              iconColor={isHome ? Colors.inactive : undefined}
            />
          }
          titles={<BarTitle>绩效</BarTitle>}
        />
      }
    />
  );
}
