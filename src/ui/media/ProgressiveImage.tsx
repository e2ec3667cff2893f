import { memo, useState, type ReactNode } from "react";
import { Animated, Platform, StyleSheet, View, type StyleProp, type ViewStyle } from "react-native";

import { DefaultTheme } from "@/constants/theme";
import { CachedImage, type CachedImageProps, ZOOMABLE_IMAGE_STYLE } from "@/platform/image";
import { imageSource } from "@/ui/kit/icons/imageSource";

import placeholder from "@assets/pictures/thumb.png";

import { RetryingImage } from "./RetryingImage";

interface Props extends Pick<CachedImageProps, "contentFit" | "contentPosition" | "accessibilityLabel"> {
  imageUri?: string;
  /** A small preview, shown until the full picture has loaded. */
  thumbnailUri?: string;
  /** A picture on this device. When set, neither of the other two pictures is loaded. */
  defaultSource?: CachedImageProps["source"];
  tintDefaultSource?: boolean;
  /** Whether the picture fills the container behind the children. */
  isBackgroundImage?: boolean;
  /** Whether to load the full picture even if there is a preview. */
  inViewPort?: boolean;
  style?: StyleProp<ViewStyle>;
  /** Called when a picture has appeared, perhaps after an error: loading is retried when the connection is back. */
  onLoad?: () => void;
  onError?: () => void;
  /** Called with the number of bytes of the full picture that have loaded. */
  onImageProgress?: (loaded: number) => void;
  onImageLoadEnd?: () => void;
  /** Called when the full picture fails to load. The preview stays visible. */
  onImageError?: () => void;
  children?: ReactNode;
}

/** A picture with a preview or a placeholder that is shown until it has loaded. */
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
    Animated.timing(intensity, { toValue: 1, duration: 300, useNativeDriver: true }).start(() => onLoad?.());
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

  const placeholderOpacity = intensity.interpolate({ inputRange: [0, 1], outputRange: [0.5, 0] });
  return (
    <View style={[styles.container, style]}>
      {thumbnailUri ? (
        <RetryingImage source={imageSource(thumbnailUri)} blurRadius={BLUR} {...fill} />
      ) : (
        <Animated.View style={[StyleSheet.absoluteFill, { opacity: placeholderOpacity }]}>
          <CachedImage source={placeholder} tintColor={ink} contentFit="contain" style={styles.fill} />
        </Animated.View>
      )}
      {imageUri && (inViewPort || !thumbnailUri) && (
        // A full picture is loaded over its preview for a closer look, so it must stay sharp when it is enlarged.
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
/** Hides the compression blocks of a preview. Not used in browsers, which would blur the edges of the picture, too. */
const BLUR = Platform.select({ android: 0.4, ios: 1, default: 0 });

const styles = StyleSheet.create({
  container: { alignItems: "center", justifyContent: "center", overflow: "hidden" },
  resting: { backgroundColor: `${ink}14` },
  fill: { flex: 1 },
});
