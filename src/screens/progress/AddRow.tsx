import { Pressable, StyleSheet, View } from "react-native";

import { Colors, Type } from "@/constants/theme";
import { Text } from "@/platform/text";
import { useGuardedPress } from "@/ui/kit/buttons/useGuardedPress";
import { IconFont } from "@/ui/kit/icons/IconFont";

/** A row above a list that leads to a new entry. */
export const AddRow = ({ text, onPress }: { text: string; onPress: () => void }) => (
  <Pressable
    role="button"
    style={({ pressed }) => [styles.row, pressed && styles.pressed]}
    onPress={useGuardedPress(onPress)}
  >
    <View style={styles.plus}>
      <IconFont name="new_task" size={19} color={Colors.onFill} />
    </View>
    <Text style={Type.row}>{text}</Text>
  </Pressable>
);

const styles = StyleSheet.create({
  row: { height: 56, paddingHorizontal: 16, flexDirection: "row", alignItems: "center", gap: 12 },
  pressed: { backgroundColor: Colors.pressed },
  plus: {
    width: 32,
    height: 32,
    borderRadius: 8,
    alignItems: "center",
    justifyContent: "center",
    backgroundColor: Colors.primary,
  },
});
