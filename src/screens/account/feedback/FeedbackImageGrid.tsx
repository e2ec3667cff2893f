import { Pressable, StyleSheet, View } from "react-native";

import { Colors, ElementColors, Type } from "@/constants/theme";
import { useScreenSize } from "@/navigation/column";
import { CachedImage } from "@/platform/image";
import { Text } from "@/platform/text";
import { IconFont } from "@/ui/kit/icons/IconFont";
import { Loading } from "@/ui/kit/pages/Loading";
import { LocalVideoStill } from "@/ui/media/LocalVideoStill";
import { PhotoLibraryButton } from "@/ui/media/PhotoLibraryButton";

import type { useFeedbackPictures } from "./useFeedbackPictures";

const MAX_PICTURES = 9;
const GAP = 4;

/** A grid of the attached pictures, three to a row, in the order in which they are sent. */
export function FeedbackImageGrid({ pictures, add, remove }: ReturnType<typeof useFeedbackPictures>) {
  const { width } = useScreenSize();
  const tileWidth = Math.floor((width - 34) / 3);
  const tileSize = { width: tileWidth, height: tileWidth };
  return (
    <View style={styles.grid}>
      <Text style={styles.heading}>图片</Text>
      {pictures.map(({ key, picture, id }) => (
        <View key={key} style={[styles.tile, tileSize]}>
          {picture.mime.startsWith("video") ? (
            <LocalVideoStill uri={picture.path} />
          ) : (
            <CachedImage
              source={{ uri: picture.path }}
              accessibilityLabel={picture.filename}
              style={StyleSheet.absoluteFill}
            />
          )}
          {id ? (
            <Pressable
              accessibilityRole="button"
              accessibilityLabel="删除图片"
              hitSlop={8}
              onPress={() => remove(key)}
              style={styles.remove}
            >
              <IconFont name="empty_record" size={22} color={Colors.onFill} />
            </Pressable>
          ) : (
            <Loading color={Colors.onFill} styleOfContainer={styles.veil} />
          )}
        </View>
      ))}
      {pictures.length < MAX_PICTURES && (
        <PhotoLibraryButton
          iconName="new_task"
          createPostWithFiles={add}
          style={[styles.tile, styles.add, tileSize]}
        />
      )}
    </View>
  );
}

const styles = StyleSheet.create({
  grid: { paddingTop: 12, paddingHorizontal: 13, flexDirection: "row", flexWrap: "wrap", gap: GAP },
  heading: { ...Type.body, width: "100%", marginLeft: 3, marginBottom: 8, lineHeight: 22 },
  tile: { overflow: "hidden", backgroundColor: Colors.panel },
  veil: { backgroundColor: ElementColors.pictureStrip },
  // The background keeps the white glyph visible on white pictures.
  remove: {
    position: "absolute",
    top: 4,
    right: 4,
    borderRadius: 11,
    backgroundColor: ElementColors.pictureStrip,
  },
  add: {
    borderWidth: 1,
    borderColor: Colors.line,
    alignItems: "center",
    justifyContent: "center",
    backgroundColor: Colors.surface,
  },
});
