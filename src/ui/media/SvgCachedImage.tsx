import { StyleSheet } from "react-native";

import { Colors } from "@/constants/theme";
import { imageSource } from "@/ui/kit/icons/imageSource";

import { RetryingImage } from "./RetryingImage";

interface Props {
  uri: string;
  width: number;
  height: number;
  onLoad?: () => void;
  accessibilityLabel?: string;
  onError?: () => void;
}

/** An SVG that a user sent, rendered as an image and never as part of the page, so that no script in it can run. */
export const SvgCachedImage = ({ uri, width, height, ...image }: Props) => (
  <RetryingImage
    source={imageSource(uri)}
    contentFit="contain"
    style={[styles.drawing, { width, height }]}
    {...image}
  />
);

const styles = StyleSheet.create({ drawing: { backgroundColor: Colors.surface } });
