import type { ViewStyle } from "react-native";

import { ViewTypes } from "@/constants/views";
import { IS_IPHONE_WITH_INSETS } from "@/platform/deviceInfo";

/** Keeps content clear of the notch and the rounded corners of an iPhone in landscape orientation. */
const makeLandscapeStyle =
  (side: "paddingHorizontal" | "paddingLeft" | "paddingRight" | "marginHorizontal") =>
  (isLandscape: boolean, extra = 0): ViewStyle | undefined =>
    IS_IPHONE_WITH_INSETS && isLandscape ? { [side]: ViewTypes.IOS_HORIZONTAL_LANDSCAPE + extra } : undefined;

export const paddingHorizontal = makeLandscapeStyle("paddingHorizontal");
/** @public */
export const paddingLeft = makeLandscapeStyle("paddingLeft");
/** @public */
export const paddingRight = makeLandscapeStyle("paddingRight");
/** @public */
export const marginHorizontal = makeLandscapeStyle("marginHorizontal");
