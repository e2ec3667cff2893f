import { useEffect, useState } from "react";
import { Keyboard, StyleSheet, View } from "react-native";

import { AppConfig } from "@/constants/appConfig";
import { Type } from "@/constants/theme";
import { Text } from "@/platform/text";

/** Shows who receives the feedback. It makes room for the form while the keyboard is open, unless `isStill` is set. */
export function FeedbackFooter({ isStill }: { isStill: boolean }) {
  const [isTyping, setIsTyping] = useState(false);
  useEffect(() => {
    const subscriptions = [
      Keyboard.addListener("keyboardDidShow", () => setIsTyping(true)),
      Keyboard.addListener("keyboardDidHide", () => setIsTyping(false)),
    ];
    return () => subscriptions.forEach((subscription) => subscription.remove());
  }, []);

  return (
    <View style={[styles.footer, isTyping && !isStill && styles.lowered]}>
      <Text style={styles.text}>
        © 2019-{new Date().getFullYear()} {AppConfig.MakerName} 版权所有
      </Text>
      <Text style={styles.text}>联系电话：{AppConfig.SupportPhone}（周一至周五 9:00-18:00）</Text>
    </View>
  );
}

const styles = StyleSheet.create({
  footer: { paddingVertical: 12, gap: 4 },
  lowered: { marginBottom: -80 },
  text: { ...Type.small, textAlign: "center" },
});
