import { memo } from "react";
import { Pressable, StyleSheet, View, type StyleProp, type ViewStyle } from "react-native";

import { formatTime } from "@/common/dates";
import { fileSizeFormat } from "@/common/files";
import { Colors, Type } from "@/constants/theme";
import { Text } from "@/platform/text";
import type { FileInfo } from "@/records/messaging";
import { useSelector } from "@/store/hooks";
import { getStaffByUserId } from "@/store/staffs/selectors";
import { FileTypeIcon } from "@/ui/media/FileTypeIcon";

interface Props {
  item: FileInfo;
  pressFunc?: (file: FileInfo) => void;
  extraFileStyle?: StyleProp<ViewStyle>;
}

export const FILE_ROW_HEIGHT = 67;

export const FileRow = memo(function FileRow({ item, pressFunc, extraFileStyle }: Props) {
  const uploader = useSelector((state) => getStaffByUserId(state, item.creator_id)?.name);
  const origin = [uploader, formatTime(item.update_at)].filter(Boolean).join(" ");
  return (
    <Pressable
      accessibilityRole={pressFunc && "button"}
      disabled={!pressFunc}
      onPress={() => pressFunc?.(item)}
      style={({ pressed }) => [styles.row, pressed && styles.pressed]}
    >
      <View style={[styles.box, extraFileStyle]}>
        <FileTypeIcon extension={item.extension} />
        <View style={styles.texts}>
          <Text numberOfLines={1} ellipsizeMode="middle" style={styles.name}>
            {item.name}
          </Text>
          <Text numberOfLines={1} style={styles.note}>
            {[fileSizeFormat(item.size), origin].filter(Boolean).join(" · ")}
          </Text>
        </View>
      </View>
    </Pressable>
  );
});

const styles = StyleSheet.create({
  row: { paddingHorizontal: 16, paddingVertical: 12, backgroundColor: Colors.surface },
  pressed: { backgroundColor: Colors.pressed },
  box: { flexDirection: "row", alignItems: "center", gap: 12 },
  texts: { flex: 1, minWidth: 0 },
  name: { ...Type.row, lineHeight: 24, marginRight: 30 },
  note: { ...Type.note, fontSize: 13, lineHeight: 19 },
});
