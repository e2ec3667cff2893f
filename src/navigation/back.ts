import { useEffect } from "react";
import { BackHandler } from "react-native";

import { back } from "./nav";

/** Handles Android's back button. When nothing is left to close, the system leaves the app. */
export function useBackButton() {
  useEffect(() => {
    const subscription = BackHandler.addEventListener("hardwareBackPress", back);
    return () => subscription.remove();
  }, []);
}
