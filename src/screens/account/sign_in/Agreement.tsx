import { Pressable, StyleSheet, View } from "react-native";

import { Colors } from "@/constants/theme";
import { Text } from "@/platform/text";
import { useGuardedPress } from "@/ui/kit/buttons/useGuardedPress";
import { IconFont } from "@/ui/kit/icons/IconFont";

import { AgreementLink } from "../AgreementLink";

interface Props {
  isChecked: boolean;
  onToggle: () => void;
}

export function Agreement({ isChecked, onToggle }: Props) {
  const toggle = useGuardedPress(onToggle, 200);
  return (
    <View style={styles.row}>
      <Pressable
        accessibilityRole="checkbox"
        accessibilityLabel="我已阅读并同意"
        aria-checked={isChecked}
        hitSlop={12}
        onPress={toggle}
      >
        <IconFont name={isChecked ? "radiobox1" : "radiobox0"} size={18} color={Colors.primary} />
      </Pressable>
      <Text style={styles.text}>
        <Text onPress={toggle}>我已阅读并同意</Text>
        <AgreementLink page="隐私政策" name="用户隐私协议" />
        <AgreementLink page="服务协议" />
      </Text>
    </View>
  );
}

const styles = StyleSheet.create({
  row: { flexDirection: "row", alignItems: "center", justifyContent: "center", gap: 6 },
  text: { flexShrink: 1, fontSize: 13, lineHeight: 20, color: Colors.textWeak },
});
