import { useState } from "react";
import { StyleSheet, View } from "react-native";
import { useSafeAreaInsets } from "react-native-safe-area-context";

import { Marks } from "@/constants/theme";
import { leave, type ScreenProps } from "@/navigation/nav";
import { imageSource } from "@/ui/kit/icons/imageSource";

import { GalleryButton } from "./GalleryButton";
import { PagedGallery } from "./PagedGallery";
import { RetryingImage } from "./RetryingImage";

interface Props {
  uri: string;
  name?: string;
  width?: number;
  height?: number;
}

/** One picture at full size; a tap or a swipe up or down closes it. */
export default function ImagePreview({ componentId, uri, name, width, height }: ScreenProps<Props>) {
  const insets = useSafeAreaInsets();
  const close = () => leave(componentId);
  const [pages] = useState([{ key: uri, isPicture: true, width, height }]);
  return (
    <View style={styles.screen}>
      <PagedGallery
        pages={pages}
        current={uri}
        onSettle={() => {}}
        onClose={close}
        renderPage={() => (
          <View pointerEvents="none" style={styles.page}>
            <RetryingImage
              source={imageSource(uri)}
              contentFit="contain"
              accessibilityLabel={name}
              style={styles.page}
            />
          </View>
        )}
      />
      <GalleryButton
        icon="empty_record"
        label="关闭"
        onPress={close}
        style={[styles.close, { top: Math.max(24, insets.top) }]}
      />
    </View>
  );
}

const styles = StyleSheet.create({
  screen: { flex: 1, backgroundColor: Marks.mediaGround },
  page: { flex: 1 },
  close: { position: "absolute", left: 16 },
});
