import type { ReactNode } from "react";
import { Pressable, StyleSheet, View } from "react-native";

import { dismissSpecifiedModal } from "@/navigation/helpers";
import type { ScreenProps } from "@/navigation/nav";

interface Props {
  /** Places itself on the screen. */
  Component: ReactNode;
  /** Called once the modal has gone. */
  close?: () => void;
}

/** An element over the screen; a tap beside it closes it. */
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
