import type { ViewStyle } from "react-native";

import { ViewTypes } from "@/constants/views";
import { IS_IPHONE_WITH_INSETS } from "@/platform/deviceInfo";

/** Keeps content clear of the notch and the rounded corners of an iPhone in landscape orientation. */
const clearing =
  (side: "paddingHorizontal" | "paddingLeft" | "paddingRight" | "marginHorizontal") =>
  (isLandscape: boolean, extra = 0): ViewStyle | undefined =>
    IS_IPHONE_WITH_INSETS && isLandscape ? { [side]: ViewTypes.IOS_HORIZONTAL_LANDSCAPE + extra } : undefined;

export const paddingHorizontal = clearing("paddingHorizontal");
/** @public */
export const paddingLeft = clearing("paddingLeft");
/** @public */
export const paddingRight = clearing("paddingRight");
/** @public */
export const marginHorizontal = clearing("marginHorizontal");
