import { memo } from "react";
import { Pressable, StyleSheet, View } from "react-native";

import { Colors } from "@/constants/theme";
import { Text } from "@/platform/text";
import { Emoji } from "@/ui/text/Emoji";

import { cellSize, sidePadding } from "./emojiSections";

interface Props {
  names: string[];
  columns: number;
  onPress: (name: string) => void;
}

export const EmojiRow = memo(function EmojiRow({ names, columns, onPress }: Props) {
  return (
    <View style={styles.row}>
      {names.map((name) => (
        <Pressable
          key={name}
          accessibilityRole="button"
          onPress={() => onPress(name)}
          style={({ pressed }) => [styles.cell, { width: `${100 / columns}%` }, pressed && styles.pressed]}
        >
          <Text selectable={false} style={styles.emoji}>
            <Emoji emojiName={name} size={emojiSize} />
          </Text>
        </Pressable>
      ))}
    </View>
  );
});

const emojiSize = 28;

const styles = StyleSheet.create({
  row: { flexDirection: "row", height: cellSize, paddingHorizontal: sidePadding },
  cell: { alignItems: "center", justifyContent: "center", borderRadius: 8 },
  pressed: { backgroundColor: Colors.pressed },
  emoji: { fontSize: emojiSize, lineHeight: cellSize, color: Colors.text },
});
