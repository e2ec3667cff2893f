import { StyleSheet } from "react-native";

import { Colors, Type } from "@/constants/theme";
import { Text } from "@/platform/text";
import { useGuardedPress } from "@/ui/kit/buttons/useGuardedPress";
import { copyAndShowResult } from "@/ui/kit/dialogs/copyAndShowResult";

import { ReadOnlyRow } from "./ReadOnlyRow";
import type { TaskFieldProps } from "./TaskField";
import { useTaskValue } from "./taskValues";

export function TaskIdRow({ field, values }: TaskFieldProps) {
  const id = useTaskValue(values, (task) => task?.id);
  const copy = useGuardedPress(() => copyAndShowResult(id));
  return (
    <ReadOnlyRow label={field.name}>
      <Text numberOfLines={1} ellipsizeMode="middle" style={styles.id}>
        {id}
      </Text>
      {!!id && (
        <Text accessibilityRole="button" onPress={copy} style={styles.copy}>
          复制
        </Text>
      )}
    </ReadOnlyRow>
  );
}

const styles = StyleSheet.create({
  id: { ...Type.note, flexShrink: 1 },
  copy: { ...Type.note, flexShrink: 0, paddingVertical: 6, color: Colors.primary },
});
