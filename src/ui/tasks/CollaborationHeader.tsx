import type { ReactNode } from "react";
import { Pressable, StyleSheet, View } from "react-native";

import { ElementColors } from "@/constants/theme";
import { showModalOverCurrentContext } from "@/navigation/helpers";
import { Text } from "@/platform/text";
import { useSelector } from "@/store/hooks";
import { getCurrentCriteriaKey } from "@/store/views/selectors";
import { NavBarLayout } from "@/ui/kit/bars/NavBarLayout";
import { useGuardedPress } from "@/ui/kit/buttons/useGuardedPress";
import { IconFont } from "@/ui/kit/icons/IconFont";

import { getEntranceName } from "./entrances";

/** The top bar of the first tab. It shows the name of the current entrance, and a press lists all entrances. */
export function CollaborationHeader({ rightComponent }: { rightComponent?: ReactNode }) {
  const name = useSelector((state) => getEntranceName(state, getCurrentCriteriaKey(state) ?? ""));
  const open = useGuardedPress(() => showModalOverCurrentContext("EntranceList"));
  return (
    <NavBarLayout
      style={slots}
      leftButtons={
        <View accessibilityRole="header" style={styles.title}>
          <Pressable accessibilityRole="button" hitSlop={10} onPress={open} style={styles.name}>
            <IconFont name="tile" size={24} color={ElementColors.entranceName} />
            <Text numberOfLines={1} style={styles.text}>
              {name}
            </Text>
          </Pressable>
        </View>
      }
      rightButtons={rightComponent}
    />
  );
}

const styles = StyleSheet.create({
  title: { maxWidth: "100%" },
  name: { flexDirection: "row", alignItems: "center", gap: 8 },
  text: { flexShrink: 1, fontSize: 19, fontWeight: "bold", color: ElementColors.entranceName },
  left: { flex: 3 },
  none: { flex: 0 },
});

const slots = { leftButtonsStyle: styles.left, titleStyle: styles.none };
