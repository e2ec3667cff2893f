import { useState } from "react";
import { Animated, StyleSheet, View } from "react-native";
import { useSafeAreaInsets } from "react-native-safe-area-context";

import { ElementColors } from "@/constants/theme";
import { leave, type ScreenProps } from "@/navigation/nav";
import { ZOOMABLE_IMAGE_STYLE } from "@/platform/image";
import { useGuardedPress } from "@/ui/kit/buttons/useGuardedPress";
import { imageSource } from "@/ui/kit/icons/imageSource";

import { GalleryButton } from "./GalleryButton";
import { PagedGallery } from "./PagedGallery";
import type { Picture } from "./previewImageAtIndex";
import { RetryingImage } from "./RetryingImage";
import { useExpandAnimation, type GetOrigin } from "./useExpandAnimation";

interface Props extends Picture {
  getItemMeasures: (index: number) => ReturnType<GetOrigin>;
}

/** One picture at full size; a tap or a swipe up or down closes it. */
export default function ImagePreview({
  componentId,
  uri,
  name,
  width,
  height,
  getItemMeasures,
}: ScreenProps<Props>) {
  const insets = useSafeAreaInsets();
  const { frame, backdropStyle, pictureStyle, shrink } = useExpandAnimation({ width, height }, () =>
    getItemMeasures(0),
  );
  const close = useGuardedPress(async () => {
    await shrink();
    leave(componentId);
  });
  const [pages] = useState([{ key: uri, isPicture: true, width, height }]);
  return (
    <View ref={frame} style={styles.page}>
      <Animated.View style={[StyleSheet.absoluteFill, styles.ground, backdropStyle]} />
      <Animated.View style={[styles.page, pictureStyle]}>
        <PagedGallery
          pages={pages}
          current={uri}
          onSettle={() => {}}
          onClose={close}
          renderPage={() => (
            <View pointerEvents="none" style={ZOOMABLE_IMAGE_STYLE}>
              <RetryingImage
                source={imageSource(uri)}
                contentFit="contain"
                accessibilityLabel={name}
                style={StyleSheet.absoluteFill}
              />
            </View>
          )}
        />
      </Animated.View>
      <Animated.View style={[styles.close, { top: Math.max(24, insets.top) }, backdropStyle]}>
        <GalleryButton icon="empty_record" label="关闭" onPress={close} />
      </Animated.View>
    </View>
  );
}

const styles = StyleSheet.create({
  ground: { backgroundColor: ElementColors.mediaGround },
  page: { flex: 1 },
  close: { position: "absolute", left: 16 },
});
