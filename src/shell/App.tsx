import { useEffect } from "react";

import { NavHost } from "@/navigation/NavHost";
import { getLaunchNotification } from "@/platform/notifications";

import { handleAppLaunched } from "./launch";

/** The phone may start the interface anew while the process lives on. */
export function App() {
  useEffect(() => void handleAppLaunched(getLaunchNotification()), []);
  return <NavHost />;
}
