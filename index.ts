import { registerRootComponent } from "expo";
import { createElement, lazy, Suspense } from "react";
import { AppRegistry, Platform } from "react-native";

import { keepSplash } from "@/platform/splash";
import { App } from "@/shell/App";

// The app loads nothing of it.
const QELShare = lazy(() => import("@/share_extension/QELShare"));
const ShareRoot = () => createElement(Suspense, null, createElement(QELShare));

keepSplash();
if (Platform.OS === "android") AppRegistry.registerComponent("QELShare", () => ShareRoot);
const isShare = Platform.OS === "web" && window.location.pathname === "/share";
registerRootComponent(isShare ? ShareRoot : App);
