import { registerRootComponent } from "expo";
import { createElement, lazy, Suspense } from "react";
import { AppRegistry, InteractionManager, Platform } from "react-native";

import { keepSplash } from "@/platform/splash";
import { App } from "@/shell/App";

// The app loads nothing of it.
const QELShare = lazy(() => import("@/share_extension/QELShare"));
const ShareRoot = () => createElement(Suspense, null, createElement(QELShare));

keepSplash();
// Without a deadline, `FlatList` waits for an idle moment of the browser to draw its further rows. While somebody keeps
// scrolling there is none, and the list would end too early.
if (Platform.OS === "web") InteractionManager.setDeadline(8);
if (Platform.OS === "android") AppRegistry.registerComponent("QELShare", () => ShareRoot);
const isShare = Platform.OS === "web" && window.location.pathname === "/share";
registerRootComponent(isShare ? ShareRoot : App);
