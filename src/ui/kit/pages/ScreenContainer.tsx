import type { ReactNode } from "react";
import { View, type GestureResponderHandlers, type StyleProp, type ViewStyle } from "react-native";
import { useSafeAreaInsets, type Edge } from "react-native-safe-area-context";

import { Colors } from "@/constants/theme";

interface Props extends Partial<GestureResponderHandlers> {
  children?: ReactNode;
  backgroundColor?: string;
  /** The sides on which the content stays inside the safe area. Defaults to all sides. */
  edges?: readonly Edge[];
  extraStyle?: StyleProp<ViewStyle>;
  style?: StyleProp<ViewStyle>;
}

const allEdges: readonly Edge[] = ["top", "right", "bottom", "left"];

/** The root element of a screen. */
export function ScreenContainer({
  children,
  backgroundColor = Colors.surface,
  edges = allEdges,
  extraStyle,
  style,
  ...responders
}: Props) {
  const insets = useSafeAreaInsets();
  const inset = (edge: Edge) => (edges.includes(edge) ? insets[edge] : 0);
  const baseStyle: ViewStyle = {
    flex: 1,
    backgroundColor,
    paddingTop: inset("top"),
    paddingRight: inset("right"),
    paddingBottom: inset("bottom"),
    paddingLeft: inset("left"),
  };
  return (
    <View style={[baseStyle, extraStyle, style]} {...responders}>
      {children}
    </View>
  );
}
