import { memo } from "react";
import { Pressable, StyleSheet, View } from "react-native";

import { getFileThumbnailUrl } from "@/client/files";
import { formatDuration } from "@/common/dates";
import { fileSizeFormat, isVideo } from "@/common/files";
import { Colors, ElementColors } from "@/constants/theme";
import { CachedImage } from "@/platform/image";
import { Text } from "@/platform/text";
import type { FileInfo } from "@/records/messaging";
import { IconFont } from "@/ui/kit/icons/IconFont";
import { imageSource } from "@/ui/kit/icons/imageSource";
import { SvgIcon } from "@/ui/kit/icons/SvgIcon";
import { SvgXmls } from "@/ui/kit/icons/svgXmls";

interface Props {
  file: FileInfo;
  size: number;
  /** Undefined while nothing is being selected. */
  isChecked: boolean | undefined;
  open: (file: FileInfo) => void;
  toggle: (fileId: number) => void;
}

export const ImageTile = memo(function ImageTile({ file, size, isChecked, open, toggle }: Props) {
  return (
    <View style={[styles.tile, { width: size, height: size }]}>
      <Pressable
        accessibilityRole="button"
        accessibilityLabel={file.name}
        style={styles.fill}
        onPress={() => open(file)}
      >
        <CachedImage
          source={imageSource(getFileThumbnailUrl(file.id))}
          recyclingKey={String(file.id)}
          contentFit="contain"
          style={styles.fill}
        />
        <View style={styles.strip}>
          {isVideo(file) ? (
            <>
              <IconFont name="video" size={12} color={Colors.onFill} />
              <Text style={styles.note}>{formatDuration(file.duration ?? 0)}</Text>
            </>
          ) : (
            <>
              <Text numberOfLines={1} ellipsizeMode="middle" style={[styles.note, styles.name]}>
                {file.name}
              </Text>
              <Text numberOfLines={1} style={styles.note}>
                {fileSizeFormat(file.size)}
              </Text>
            </>
          )}
        </View>
      </Pressable>
      {isChecked !== undefined && (
        <Pressable
          accessibilityRole="checkbox"
          accessibilityLabel={file.name}
          aria-checked={isChecked}
          hitSlop={8}
          onPress={() => toggle(file.id)}
          style={[styles.box, isChecked && styles.checked]}
        >
          {isChecked ? (
            <SvgIcon xml={SvgXmls.CircleChecked} size={24} />
          ) : (
            <IconFont name="yuan" size={24} color={Colors.onFill} />
          )}
        </Pressable>
      )}
    </View>
  );
});

const styles = StyleSheet.create({
  tile: { borderWidth: 1, borderColor: Colors.surface, backgroundColor: Colors.panel },
  fill: { flex: 1 },
  strip: {
    position: "absolute",
    left: 0,
    right: 0,
    bottom: 0,
    height: 18,
    paddingHorizontal: 4,
    flexDirection: "row",
    alignItems: "center",
    gap: 4,
    backgroundColor: ElementColors.pictureStrip,
  },
  note: { fontSize: 12, color: Colors.onFill },
  name: { flex: 1, minWidth: 0 },
  box: {
    position: "absolute",
    top: 7,
    right: 6,
    width: 24,
    height: 24,
    borderRadius: 12,
    overflow: "hidden",
    backgroundColor: ElementColors.pictureCheck,
  },
  checked: { backgroundColor: Colors.surface },
});
