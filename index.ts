import { registerRootComponent } from "expo";
import { createElement, lazy, Suspense, type ComponentType } from "react";
import {
  AppRegistry,
  // @ts-expect-error Only React Native for Web still has it.
  InteractionManager,
  Platform,
} from "react-native";

import { keepSplash } from "@/platform/splash";
import { App } from "@/shell/App";

/** Creates a root component whose code is loaded only when the component is shown. */
function makeRoot(load: () => Promise<{ default: ComponentType }>) {
  const Root = lazy(load);
  return function LazyRoot() {
    return createElement(Suspense, null, createElement(Root));
  };
}
const ShareRoot = makeRoot(() => import("@/share_extension/QELShare"));

keepSplash();
// Without a deadline, `FlatList` draws further rows only when the browser is idle. While the user keeps scrolling, the
// browser never is, and the list would end too early.
if (Platform.OS === "web") InteractionManager.setDeadline(8);
if (Platform.OS === "android") AppRegistry.registerComponent("QELShare", () => ShareRoot);

const path = Platform.OS === "web" ? window.location.pathname : "";
let Root = path === "/share" ? ShareRoot : App;
if (__DEV__ && path === "/every_block") Root = makeRoot(() => import("@/testing/EveryBlockPage"));
registerRootComponent(Root);
