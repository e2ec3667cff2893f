import { memo, type ReactNode } from "react";
import { StyleSheet, View, type StyleProp, type ViewStyle } from "react-native";

import { TopBar } from "@/constants/general";
import { Colors } from "@/constants/theme";

interface Props {
  leftButtons?: ReactNode;
  titles?: ReactNode;
  rightButtons?: ReactNode;
  /** Extra styles for the bar and its three slots. */
  style?: {
    containerStyle?: StyleProp<ViewStyle>;
    leftButtonsStyle?: StyleProp<ViewStyle>;
    titleStyle?: StyleProp<ViewStyle>;
    rightButtonsStyle?: StyleProp<ViewStyle>;
  };
}

/** The top bar of a screen. The middle slot takes the central half of the width, so the title stays centered. */
export const NavBarLayout = memo(function NavBarLayout({ leftButtons, titles, rightButtons, style }: Props) {
  return (
    <View style={[styles.bar, style?.containerStyle]}>
      <View style={[styles.left, style?.leftButtonsStyle]}>{leftButtons}</View>
      <View style={[styles.title, style?.titleStyle]}>{titles}</View>
      <View style={[styles.right, style?.rightButtonsStyle]}>{rightButtons}</View>
    </View>
  );
});

const fitContent = { flex: 0, flexBasis: "auto", minWidth: 36 } as const;
/** The `style` for long titles, which take all the width that the buttons leave. */
export const wideTitle = { leftButtonsStyle: fitContent, rightButtonsStyle: fitContent };

const styles = StyleSheet.create({
  bar: {
    width: "100%",
    height: 44,
    paddingHorizontal: TopBar.PaddingHorizontal,
    flexDirection: "row",
    alignItems: "center",
    backgroundColor: Colors.surface,
    zIndex: 10,
  },
  left: { flex: 1, flexBasis: 0, alignItems: "flex-start" },
  title: { flex: 2, flexBasis: 0, flexDirection: "row", alignItems: "center", justifyContent: "center" },
  right: { flex: 1, flexBasis: 0, flexDirection: "row", alignItems: "center", justifyContent: "flex-end" },
});
