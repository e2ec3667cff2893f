import type { ReactNode } from "react";
import { StyleSheet, View } from "react-native";

import { Colors, ElementColors } from "@/constants/theme";
import { IconButton } from "@/ui/kit/buttons/IconButton";

import type { Direction } from "./treeLayout";

interface Props {
  corner?: ReactNode;
  direction: Direction;
  onDirectionChange: (direction: Direction) => void;
  onAdd: () => void;
}

const directions = [
  { key: "TB", glyph: "rankdir-TB", label: "从上到下" },
  { key: "LR", glyph: "rankdir-LR", label: "从左到右" },
] as const;

export function TreeToolbar({ corner, direction, onDirectionChange, onAdd }: Props) {
  return (
    <View style={styles.bar}>
      <View style={styles.corner}>{corner}</View>
      <IconButton
        accessibilityLabel="新建目标"
        iconName="new_task"
        iconSize={18}
        iconColor={ElementColors.treeTool}
        onPress={onAdd}
      />
      <View style={styles.divider} />
      {directions.map(({ key, glyph, label }) => (
        <IconButton
          key={key}
          accessibilityLabel={label}
          iconName={glyph}
          iconSize={18}
          iconColor={key === direction ? Colors.primary : ElementColors.treeTool}
          onPress={() => onDirectionChange(key)}
        />
      ))}
    </View>
  );
}

const styles = StyleSheet.create({
  bar: {
    height: 42,
    paddingLeft: 16,
    paddingRight: 10,
    flexDirection: "row",
    alignItems: "center",
    gap: 8,
    backgroundColor: Colors.surface,
    zIndex: 1,
  },
  corner: { flex: 1, flexDirection: "row" },
  divider: { width: 1, height: 16, backgroundColor: Colors.line },
});
