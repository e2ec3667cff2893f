import { useEffect } from "react";

import { BOTTOM_TABS_LAYOUT } from "@/navigation/helpers";
import { NavHost } from "@/navigation/NavHost";
import { onNotificationTap, takeLaunchNotification } from "@/platform/notifications";

import { GlobalStatusHost } from "./GlobalStatusHost";
import { handleAppLaunched } from "./launch";
import { onNotification } from "./lifecycle";

// Not in a tab: each is drawn only once it is opened.
const companions = { [BOTTOM_TABS_LAYOUT]: GlobalStatusHost };

/** The phone may start the interface anew while the process lives on. */
export function App() {
  useEffect(() => {
    void takeLaunchNotification().then(handleAppLaunched);
    // Without the interface, a tap is left to the launch that it leads to.
    return onNotificationTap(onNotification);
  }, []);
  return <NavHost companions={companions} />;
}
