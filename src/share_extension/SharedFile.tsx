import { StyleSheet, View } from "react-native";

import { Colors, Type } from "@/constants/theme";
import { CachedImage } from "@/platform/image";
import { Text } from "@/platform/text";
import { FileTypeIcon } from "@/ui/media/FileTypeIcon";
import { LocalVideoStill } from "@/ui/media/LocalVideoStill";

import type { SharedFileInfo } from "./readItems";

export const SharedFile = ({ file }: { file: SharedFileInfo }) => (
  <View style={styles.row}>
    <View style={styles.picture}>
      <Picture file={file} />
    </View>
    <View style={styles.texts}>
      <Text numberOfLines={1} style={Type.body}>
        {file.filename}
      </Text>
      <Text numberOfLines={1} style={Type.small}>
        {file.size}
      </Text>
    </View>
  </View>
);

function Picture({ file: { type = "", fullPath, extension } }: { file: SharedFileInfo }) {
  if (type.startsWith("image"))
    return <CachedImage source={{ uri: fullPath }} contentFit="cover" style={styles.fill} />;
  if (type.startsWith("video")) return <LocalVideoStill uri={fullPath} />;
  return <FileTypeIcon extension={extension} />;
}

const styles = StyleSheet.create({
  row: { paddingVertical: 8, paddingHorizontal: 16, flexDirection: "row", alignItems: "center", gap: 12 },
  picture: {
    width: 40,
    height: 40,
    overflow: "hidden",
    borderRadius: 4,
    alignItems: "center",
    justifyContent: "center",
    backgroundColor: Colors.surface,
  },
  fill: { width: "100%", height: "100%" },
  texts: { flex: 1, gap: 2 },
});
