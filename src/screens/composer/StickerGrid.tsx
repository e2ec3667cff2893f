import { Pressable, StyleSheet, View } from "react-native";

import { CachedImage } from "@/platform/image";
import { LegendList } from "@/platform/list";
import { useGuardedPress } from "@/ui/kit/buttons/useGuardedPress";
import { imageSource } from "@/ui/kit/icons/imageSource";
import { Emojis, getQELEmojiURl, QELCategory } from "@/ui/text/emojis";

import placeholder from "@assets/pictures/thumb.png";

import { sidePadding } from "./emojiSections";

interface Props {
  width: number;
  onPress: (name: string) => void;
}

const perRow = 5;
const gap = 5;
const names = QELCategory.map((index) => Emojis[index]!.filename);

export function StickerGrid({ width, onPress }: Props) {
  const press = useGuardedPress(onPress);
  const side = width / perRow - gap;
  return (
    <View style={styles.grid}>
      <LegendList
        data={names}
        numColumns={perRow}
        keyExtractor={(name) => name}
        extraData={side}
        getFixedItemSize={() => side + gap}
        renderItem={({ item: name, index }: { item: string; index: number }) => (
          <Pressable
            accessibilityRole="button"
            accessibilityLabel={`贴图 ${index + 1}`}
            onPress={() => press(name)}
            style={({ pressed }) => [styles.sticker, pressed && styles.pressed]}
          >
            <CachedImage
              source={imageSource(getQELEmojiURl(name))}
              placeholder={placeholder}
              contentFit="contain"
              style={{ width: side, height: side }}
            />
          </Pressable>
        )}
        keyboardShouldPersistTaps="always"
      />
    </View>
  );
}

const styles = StyleSheet.create({
  grid: { flex: 1, paddingHorizontal: sidePadding },
  sticker: { alignItems: "center", paddingBottom: gap },
  pressed: { opacity: 0.6 },
});
