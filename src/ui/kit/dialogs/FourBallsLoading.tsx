import { useEffect } from "react";
import { StyleSheet, View } from "react-native";

import { SECOND } from "@/constants/general";
import { Colors } from "@/constants/theme";
import { dismissOverlay } from "@/navigation/helpers";
import type { ScreenProps } from "@/navigation/nav";
import { Text } from "@/platform/text";
import { Loading } from "@/ui/kit/pages/Loading";

interface Props extends ScreenProps {
  /** Whether the overlay blocks touches and stays until the caller dismisses it. */
  blocksTouches?: boolean;
}

/** A loading indicator over all screens. While missed events are loaded, it is shown for 5 seconds at most. */
export default function FourBallsLoading({ componentId, blocksTouches = false }: Props) {
  useEffect(() => {
    if (blocksTouches) return;
    const timer = setTimeout(() => dismissOverlay(componentId), 5 * SECOND);
    return () => clearTimeout(timer);
  }, [componentId, blocksTouches]);

  return (
    // Phones leave out views that draw nothing. Without this one, touches would reach the screen below.
    <View collapsable={false} style={[styles.screen, !blocksTouches && styles.open]}>
      <View style={styles.box}>
        <Loading color={Colors.onFill} style={styles.spinner} styleOfContainer={styles.spinnerBox} />
        <Text style={styles.text}>加载中…</Text>
      </View>
    </View>
  );
}

const styles = StyleSheet.create({
  screen: { flex: 1, alignItems: "center", justifyContent: "center" },
  open: { pointerEvents: "none" },
  box: {
    width: 140,
    height: 140,
    alignItems: "center",
    justifyContent: "center",
    borderRadius: 8,
    backgroundColor: "rgba(0,0,0,0.75)",
  },
  spinner: { marginLeft: 0 },
  spinnerBox: { flex: 0, flexBasis: "auto" },
  text: { marginTop: 8, color: Colors.onFill, fontSize: 15, lineHeight: 21 },
});
