import type { PropsWithChildren } from "react";
import { SafeAreaProvider } from "react-native-safe-area-context";

/** In browsers, gestures and the keyboard need no provider, which keeps their code out of the initial load. */
export function Providers({ children }: PropsWithChildren) {
  return <SafeAreaProvider>{children}</SafeAreaProvider>;
}
