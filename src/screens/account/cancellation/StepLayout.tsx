import type { ReactNode } from "react";
import { StyleSheet, View } from "react-native";

import { Colors } from "@/constants/theme";
import { FormScrollView } from "@/platform/formScrollView";
import { Text } from "@/platform/text";

interface Props {
  title: string;
  children: ReactNode;
  /** The buttons at the end of the page. */
  buttons: ReactNode;
}

export const StepLayout = ({ title, children, buttons }: Props) => (
  <FormScrollView contentContainerStyle={styles.page}>
    <Text accessibilityRole="header" style={styles.title}>
      {title}
    </Text>
    {children}
    <View style={styles.buttons}>{buttons}</View>
  </FormScrollView>
);

const styles = StyleSheet.create({
  page: { flexGrow: 1, paddingHorizontal: 24, paddingTop: 16, paddingBottom: 24 },
  title: { marginBottom: 24, fontSize: 22, lineHeight: 30, fontWeight: "bold", color: Colors.text },
  buttons: { marginTop: "auto", paddingTop: 32, gap: 12 },
});
