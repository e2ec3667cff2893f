import type { PropsWithChildren } from "react";
import { SafeAreaProvider } from "react-native-safe-area-context";

/** Gestures and keyboard need no root in the browser, which keeps their code out of the first load. */
export function Providers({ children }: PropsWithChildren) {
  return <SafeAreaProvider>{children}</SafeAreaProvider>;
}
