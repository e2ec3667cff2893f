import { StyleSheet, type StyleProp, type TextStyle } from "react-native";

import { Type } from "@/constants/theme";
import { Text } from "@/platform/text";

/** The rule for new passwords. */
export const PasswordTip = ({ additionStyle }: { additionStyle?: StyleProp<TextStyle> }) => (
  <Text style={[styles.tip, additionStyle]}>密码必须至少8个字符，而且同时包含字母和数字。</Text>
);

const styles = StyleSheet.create({ tip: { ...Type.small, lineHeight: 18 } });
