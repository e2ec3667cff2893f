import NativeSlider, { type SliderProps } from "@react-native-community/slider";
import type { ComponentType } from "react";

// The library's own type builds on one that React Native no longer has.
export const Slider = NativeSlider as unknown as ComponentType<SliderProps>;
