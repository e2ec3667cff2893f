import { useState } from "react";
import { StyleSheet, View } from "react-native";

import { Marks } from "@/constants/theme";
import { leave, type ScreenProps } from "@/navigation/nav";
import { imageSource } from "@/ui/kit/icons/imageSource";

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
  const [pages] = useState([{ key: uri, isPicture: true, width, height }]);
  return (
    <View style={styles.screen}>
      <PagedGallery
        pages={pages}
        current={uri}
        onSettle={() => {}}
        onClose={() => leave(componentId)}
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
    </View>
  );
}

const styles = StyleSheet.create({
  screen: { flex: 1, backgroundColor: Marks.mediaGround },
  page: { flex: 1 },
});
