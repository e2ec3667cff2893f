import type { ReactNode } from "react";
import { Pressable, StyleSheet, View } from "react-native";

import { dismissSpecifiedModal } from "@/navigation/helpers";
import type { ScreenProps } from "@/navigation/nav";

interface Props {
  /** The element to show. It sets its own position on the screen. */
  Component: ReactNode;
  /** Called once the modal has closed. */
  close?: () => void;
}

/** Shows an element over the previous screen. A tap outside of the element closes the modal. */
export default function TooltipModal({ Component, close, componentId }: ScreenProps<Props>) {
  const leave = async () => {
    await dismissSpecifiedModal(componentId);
    close?.();
  };
  return (
    <View style={styles.screen}>
      <Pressable
        accessibilityRole="button"
        accessibilityLabel="关闭"
        style={StyleSheet.absoluteFill}
        onPress={leave}
      />
      {Component}
    </View>
  );
}

const styles = StyleSheet.create({ screen: { flex: 1 } });
