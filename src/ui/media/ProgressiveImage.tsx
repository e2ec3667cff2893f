import { memo, useState, type ReactNode } from "react";
import { Animated, Platform, StyleSheet, View, type StyleProp, type ViewStyle } from "react-native";

import { DefaultTheme } from "@/constants/theme";
import { CachedImage, type CachedImageProps, ZOOMABLE_IMAGE_STYLE } from "@/platform/image";
import { imageSource } from "@/ui/kit/icons/imageSource";

import placeholder from "@assets/pictures/thumb.png";

import { RetryingImage } from "./RetryingImage";

interface Props extends Pick<CachedImageProps, "contentFit" | "contentPosition" | "accessibilityLabel"> {
  imageUri?: string;
  /** A light preview, which shows until the full picture has come. */
  thumbnailUri?: string;
  /** A picture of this device, which shows at once and alone. */
  defaultSource?: CachedImageProps["source"];
  tintDefaultSource?: boolean;
  /** Fills the container behind the children. */
  isBackgroundImage?: boolean;
  /** With a preview: whether the full picture is wanted, too. */
  inViewPort?: boolean;
  style?: StyleProp<ViewStyle>;
  /** Something to see has come: with a connection that is back, perhaps after an error. */
  onLoad?: () => void;
  onError?: () => void;
  /** Bytes of the full picture. */
  onImageProgress?: (loaded: number) => void;
  onImageLoadEnd?: () => void;
  /** The full picture does not come, while the preview stays. */
  onImageError?: () => void;
  children?: ReactNode;
}

/** A picture that stands in place before it has loaded. */
export const ProgressiveImage = memo(function ProgressiveImage({
  imageUri,
  thumbnailUri,
  defaultSource,
  tintDefaultSource = false,
  isBackgroundImage = false,
  inViewPort = false,
  style,
  onLoad,
  onError,
  onImageProgress,
  onImageLoadEnd,
  onImageError = onError,
  children,
  contentFit = "contain",
  ...image
}: Props) {
  const [intensity] = useState(() => new Animated.Value(0));
  const fadeIn = () => {
    Animated.timing(intensity, { toValue: 1, duration: 300, useNativeDriver: true }).start();
    onLoad?.();
    onImageLoadEnd?.();
  };
  const fill = { contentFit, onLoad, onError, style: StyleSheet.absoluteFill, ...image };

  if (isBackgroundImage) {
    return (
      <View style={[styles.container, styles.resting, style]}>
        {imageUri && (
          <CachedImage source={imageSource(imageUri)} contentFit="cover" style={StyleSheet.absoluteFill} />
        )}
        {children}
      </View>
    );
  }
  if (defaultSource) {
    const tintColor = tintDefaultSource ? `${ink}33` : undefined;
    return (
      <View style={[styles.container, styles.resting, style]}>
        <RetryingImage source={defaultSource} tintColor={tintColor} {...fill} />
        {children}
      </View>
    );
  }

  const veil = intensity.interpolate({ inputRange: [0, 1], outputRange: [0.5, 0] });
  return (
    <View style={[styles.container, style]}>
      {thumbnailUri ? (
        <RetryingImage source={imageSource(thumbnailUri)} blurRadius={BLUR} {...fill} />
      ) : (
        <Animated.View style={[StyleSheet.absoluteFill, { opacity: veil }]}>
          <CachedImage source={placeholder} tintColor={ink} contentFit="contain" style={styles.fill} />
        </Animated.View>
      )}
      {imageUri && (inViewPort || !thumbnailUri) && (
        // Over a preview it is there to be looked at closely.
        <Animated.View
          style={[thumbnailUri ? ZOOMABLE_IMAGE_STYLE : StyleSheet.absoluteFill, { opacity: intensity }]}
        >
          <RetryingImage
            source={imageSource(imageUri)}
            onLoadedBytes={onImageProgress}
            {...fill}
            onLoad={fadeIn}
            onError={onImageError}
          />
        </Animated.View>
      )}
      {children}
    </View>
  );
});

const ink = DefaultTheme.centerChannelColor;
/** Hides the blocks of a strongly packed preview. Browsers would soften its edges, too. */
const BLUR = Platform.select({ android: 0.4, ios: 1, default: 0 });

const styles = StyleSheet.create({
  container: { alignItems: "center", justifyContent: "center", overflow: "hidden" },
  resting: { backgroundColor: `${ink}14` },
  fill: { flex: 1 },
});
