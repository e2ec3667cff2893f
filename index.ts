import { registerRootComponent } from "expo";

import { keepSplash } from "@/platform/splash";
import { App } from "@/shell/App";

keepSplash();
registerRootComponent(App);
