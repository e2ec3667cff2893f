import { StyleSheet, View, type StyleProp, type ViewStyle } from "react-native";

import { Colors } from "@/constants/theme";
import { showModal } from "@/navigation/helpers";
import { Text } from "@/platform/text";
import { useGuardedPress } from "@/ui/kit/buttons/useGuardedPress";
import { IconFont } from "@/ui/kit/icons/IconFont";

interface Props {
  tipText?: string;
  tipStyle?: StyleProp<ViewStyle>;
}

/** Shown in place of a change that only administrators can make. Links to the list of administrators. */
export function ContactAdminTip({ tipText = "需修改工号、入职时间信息，请联系", tipStyle }: Props) {
  const open = useGuardedPress(() => showModal("AdminList"));
  return (
    <View style={[styles.row, tipStyle]}>
      <IconFont name="exclamatory_mark" size={14} color={Colors.inactive} />
      <Text style={styles.text}>
        {tipText}
        <Text accessibilityRole="link" style={styles.link} onPress={open}>
          管理员
        </Text>
      </Text>
    </View>
  );
}

const styles = StyleSheet.create({
  row: {
    paddingHorizontal: 16,
    flexDirection: "row",
    alignItems: "center",
    justifyContent: "center",
    gap: 4,
  },
  text: { flexShrink: 1, fontSize: 13, lineHeight: 24, color: Colors.textWeak },
  link: { color: Colors.link },
});
