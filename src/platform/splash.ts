import * as SplashScreen from "expo-splash-screen";

/** Keeps the splash screen until the first root is drawn. */
export function keepSplash(): void {
  void SplashScreen.preventAutoHideAsync();
}

export function hideSplash(): void {
  SplashScreen.hide();
}
