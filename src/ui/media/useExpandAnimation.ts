import { useEffect, useRef, useState } from "react";
import { Animated, type ViewInstance } from "react-native";

import { measureLayout } from "@/ui/kit/dialogs/placePopover";

import { fitInto, openingZoom, type Size } from "./galleryMotion";

const EXPAND_MS = 220;
const FULL = { x: 0, y: 0, scale: 1 };

/** Measures where the picture is on the screen below. */
export type GetOrigin = () => Promise<(Size & { pageX: number; pageY: number }) | undefined>;

/** Animates a full-size picture, which is fitted into `frame`, out of its place on the screen below and back. */
export function useExpandAnimation(picture: Partial<Size>, getOrigin: GetOrigin) {
  const frame = useRef<ViewInstance>(null);
  const [motion] = useState(() => ({
    shown: new Animated.Value(0),
    x: new Animated.Value(0),
    y: new Animated.Value(0),
    scale: new Animated.Value(1),
  }));

  const findOrigin = async () => {
    const [full, origin] = await Promise.all([measureLayout(frame.current), getOrigin()]);
    // A view that has left the screen in the meantime has no size.
    if (!full?.width || !origin?.width) return FULL;
    return {
      x: origin.pageX + origin.width / 2 - full.pageX - full.width / 2,
      y: origin.pageY + origin.height / 2 - full.pageY - full.height / 2,
      scale: origin.width / (fitInto(full, picture).width * openingZoom(full, picture).scale),
    };
  };
  const animateTo = (to: typeof FULL & { shown: number }) =>
    new Promise<unknown>((resolve) =>
      Animated.parallel(
        (["shown", "x", "y", "scale"] as const).map((key) =>
          Animated.timing(motion[key], { toValue: to[key], duration: EXPAND_MS, useNativeDriver: true }),
        ),
      ).start(resolve),
    );

  const grow = async () => {
    const origin = await findOrigin();
    for (const key of ["x", "y", "scale"] as const) motion[key].setValue(origin[key]);
    await animateTo({ ...FULL, shown: 1 });
  };
  const shrink = async () => animateTo({ ...(await findOrigin()), shown: 0 });
  const start = useRef(grow);
  useEffect(() => void start.current(), []);

  return {
    frame,
    shrink,
    backdropStyle: { opacity: motion.shown },
    pictureStyle: {
      opacity: motion.shown.interpolate({ inputRange: [0, 0.3], outputRange: [0, 1], extrapolate: "clamp" }),
      transform: [{ translateX: motion.x }, { translateY: motion.y }, { scale: motion.scale }],
    },
  };
}
