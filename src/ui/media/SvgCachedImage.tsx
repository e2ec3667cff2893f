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

/** A drawing that somebody sent: drawn as a picture, in which nothing runs, and never as part of the page. */
export const SvgCachedImage = ({ uri, width, height, ...image }: Props) => (
  <RetryingImage
    source={imageSource(uri)}
    contentFit="contain"
    style={[styles.drawing, { width, height }]}
    {...image}
  />
);

const styles = StyleSheet.create({ drawing: { backgroundColor: Colors.surface } });
