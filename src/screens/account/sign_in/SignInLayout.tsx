import type { ReactNode } from "react";
import { useEffect, useRef } from "react";
import { type ScrollViewInstance, StyleSheet, View } from "react-native";
import { useSafeAreaInsets } from "react-native-safe-area-context";

import { changeOpacity } from "@/common/colors";
import { Colors } from "@/constants/theme";
import { useScreenSize } from "@/navigation/column";
import { FormScrollView } from "@/platform/formScrollView";
import { CachedImage } from "@/platform/image";
import { Text } from "@/platform/text";
import { AppStatusBar, StatusLightBar } from "@/ui/kit/bars/AppStatusBar";
import { BackButton } from "@/ui/kit/bars/BackButton";

import picture from "@assets/pictures/login_bg.png";

interface Props {
  title: string;
  /** Called by the back arrow. When omitted, no arrow is drawn. */
  onBack?: () => void;
  /** The content of the white card. */
  children: ReactNode;
}

export function SignInLayout({ title, onBack, children }: Props) {
  const { top, right, bottom, left } = useSafeAreaInsets();
  const { width } = useScreenSize();
  const scroll = useRef<ScrollViewInstance>(null);
  // Scrolls to the top when the device is turned. Only the width counts: opening the keyboard changes the height too.
  useEffect(() => scroll.current?.scrollTo({ y: 0 }), [width]);

  return (
    <View style={styles.screen}>
      <CachedImage source={picture} contentPosition="bottom" style={styles.picture} />
      <AppStatusBar barStyle={StatusLightBar} />
      <FormScrollView
        ref={scroll}
        contentContainerStyle={{
          paddingTop: top,
          paddingRight: right,
          paddingBottom: bottom + 24,
          paddingLeft: left,
        }}
      >
        <View style={styles.column}>
          <View style={styles.bar}>
            {onBack && (
              <BackButton
                iconColor={Colors.onFill}
                pressBackground={changeOpacity(Colors.onFill, 0.2)}
                backAction={onBack}
              />
            )}
          </View>
          <Text accessibilityRole="header" style={styles.title}>
            {title}
          </Text>
          <View style={styles.card}>{children}</View>
        </View>
      </FormScrollView>
    </View>
  );
}

const styles = StyleSheet.create({
  screen: { flex: 1, backgroundColor: Colors.panel },
  picture: {
    position: "absolute",
    top: 0,
    left: 0,
    right: 0,
    // The curve at the lower end of the picture stays behind the card, however wide the screen is.
    height: 430,
    // Keeps the white title readable until the picture has loaded.
    backgroundColor: Colors.primary,
  },
  column: { width: "100%", maxWidth: 480, alignSelf: "center", paddingHorizontal: 20 },
  bar: { height: 56, justifyContent: "center" },
  title: { marginTop: 24, fontSize: 30, lineHeight: 42, fontWeight: "bold", color: Colors.onFill },
  card: {
    marginTop: 28,
    paddingHorizontal: 20,
    paddingVertical: 28,
    borderRadius: 16,
    gap: 24,
    backgroundColor: Colors.surface,
    boxShadow: "0 8px 24px rgba(0, 60, 160, 0.08)",
  },
});
