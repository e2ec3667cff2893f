import * as SplashScreen from "expo-splash-screen";

/** Keeps the launch picture until the first root is drawn. */
export function keepSplash(): void {
  void SplashScreen.preventAutoHideAsync();
}

export function hideSplash(): void {
  SplashScreen.hide();
}
