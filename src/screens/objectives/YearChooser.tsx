import { useRef } from "react";
import { Pressable, StyleSheet, View, type ViewInstance } from "react-native";

import { Colors, Type } from "@/constants/theme";
import { Text } from "@/platform/text";
import { useDispatch } from "@/store/hooks";
import { setCurrentYear } from "@/store/views/actions";
import { useGuardedPress } from "@/ui/kit/buttons/useGuardedPress";
import { askInPopover } from "@/ui/kit/dialogs/askInPopover";
import { IconFont } from "@/ui/kit/icons/IconFont";

/**
 * Returns the years from the first one of the service to the next one, which is already being planned. The year shown
 * is always included.
 */
function getYears(shown: number) {
  const first = Math.min(2020, shown);
  const last = Math.max(new Date().getFullYear() + 1, shown);
  return Array.from({ length: last - first + 1 }, (_, i) => first + i);
}

export function YearChooser({ year }: { year: number }) {
  const dispatch = useDispatch();
  const button = useRef<ViewInstance>(null);
  const choose = useGuardedPress(async () => {
    const chosen = await askInPopover<number>(button.current, (submit) =>
      getYears(year).map((option) => (
        <Pressable
          key={option}
          role="menuitem"
          onPress={() => submit(option)}
          style={({ pressed }) => [styles.option, pressed && styles.pressed]}
        >
          <Text style={[styles.text, option === year && styles.current]}>{option}年度</Text>
        </Pressable>
      )),
    );
    if (chosen && chosen !== year) dispatch(setCurrentYear(String(chosen)));
  });
  return (
    <View accessibilityRole="header">
      <Pressable ref={button} accessibilityRole="button" hitSlop={12} onPress={choose} style={styles.chooser}>
        <Text style={styles.text}>{year}年度</Text>
        <IconFont name="down" size={12} color={Colors.icon} />
      </Pressable>
    </View>
  );
}

const styles = StyleSheet.create({
  chooser: { width: 100, height: 20, flexDirection: "row", alignItems: "center", gap: 4 },
  text: Type.body,
  current: { color: Colors.primary },
  option: { width: 120, height: 44, alignItems: "center", justifyContent: "center" },
  pressed: { backgroundColor: Colors.pressed },
});
