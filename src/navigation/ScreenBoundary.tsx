import { Component } from "react";
import type { ReactNode } from "react";
import { Pressable, StyleSheet, View } from "react-native";

import { Colors, Type } from "@/constants/theme";
import { onConnectionChange } from "@/platform/network";
import { Text } from "@/platform/text";

import { back, dismissOverlay, getTree, isOverlay, reportScreenError } from "./nav";
import { countClosable } from "./tree";

interface Props {
  /** Omitted for components without a view, which show no error page. */
  id?: string;
  children: ReactNode;
}

/** Shows an error page instead of a broken screen, so that the rest of the app keeps working. */
export class ScreenBoundary extends Component<Props, { failed: boolean }> {
  override state = { failed: false };
  private stopWaiting = () => {};

  static getDerivedStateFromError() {
    return { failed: true };
  }

  override componentDidCatch(error: Error) {
    reportScreenError(error);
    const { id } = this.props;
    // A broken overlay must not block the screen below.
    if (id && isOverlay(id)) void dismissOverlay(id);
    // In browsers, the screen's code may have failed to load, so it is loaded again when the connection is back.
    this.stopWaiting();
    this.stopWaiting = onConnectionChange((connected) => connected && this.retry());
  }

  override componentWillUnmount() {
    this.stopWaiting();
  }

  private retry = () => {
    this.stopWaiting();
    this.setState({ failed: false });
  };

  override render() {
    if (!this.state.failed) return this.props.children;
    if (!this.props.id || isOverlay(this.props.id)) return null;
    return (
      <View style={styles.page}>
        <Text style={styles.title}>出错了</Text>
        <Text style={styles.hint}>页面暂时无法显示，请重试</Text>
        <Pressable accessibilityRole="button" style={styles.button} onPress={this.retry}>
          <Text style={styles.retry}>重试</Text>
        </Pressable>
        {countClosable(getTree()) > 0 && (
          <Pressable accessibilityRole="button" style={styles.button} onPress={back}>
            <Text style={styles.back}>返回</Text>
          </Pressable>
        )}
      </View>
    );
  }
}

const styles = StyleSheet.create({
  page: {
    flex: 1,
    alignItems: "center",
    justifyContent: "center",
    padding: 32,
    backgroundColor: Colors.surface,
  },
  title: Type.title,
  hint: { ...Type.note, marginTop: 8, marginBottom: 20 },
  button: { minWidth: 120, padding: 12, alignItems: "center" },
  retry: { fontSize: 16, fontWeight: "bold", color: Colors.primary },
  back: { fontSize: 16, color: Colors.textWeak },
});
