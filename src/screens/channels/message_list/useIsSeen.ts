import { useEffect, useState } from "react";
import { useSelector } from "react-redux";
import { onNavigation } from "@/navigation/nav";
import { RuntimeState } from "@/navigation/runtimeState";
import { getAppState } from "@/store/general/selectors";

const isShown = (componentId: string) => RuntimeState.navigationComponentIdStack.includes(componentId);

/** Whether the user has the screen before the eyes: it is not covered, and the app is in the foreground. */
export function useIsSeen(componentId: string) {
  const isAppActive = useSelector(getAppState);
  const [isOnTop, setOnTop] = useState(() => isShown(componentId));
  useEffect(() => {
    const update = () => setOnTop(isShown(componentId));
    update();
    const stops = [onNavigation("appeared", update), onNavigation("disappeared", update)];
    return () => stops.forEach((stop) => stop());
  }, [componentId]);
  return isAppActive && isOnTop;
}
