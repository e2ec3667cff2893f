import { useEffect } from "react";

import { BOTTOM_TABS_LAYOUT } from "@/navigation/helpers";
import { NavHost } from "@/navigation/NavHost";
import { onNotificationTap, takeLaunchNotification } from "@/platform/notifications";

import { GlobalStatusHost } from "./GlobalStatusHost";
import { handleAppLaunched } from "./launch";
import { onNotification } from "./lifecycle";

// Rendered beside the tabs, because each tab is rendered only after it has been opened.
const companions = { [BOTTOM_TABS_LAYOUT]: GlobalStatusHost };

/** The root component. The phone may mount it again while the process is still running. */
export function App() {
  useEffect(() => {
    void takeLaunchNotification().then(handleAppLaunched);
    // While the interface is not mounted, a tap is handled by the launch that follows it.
    return onNotificationTap(onNotification);
  }, []);
  return <NavHost companions={companions} />;
}
