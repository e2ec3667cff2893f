import { ActivityIndicator, StyleSheet, View, type StyleProp, type ViewStyle } from "react-native";

interface Props {
  size?: "large" | "small";
  color?: string;
  style?: StyleProp<ViewStyle>;
  styleOfContainer?: StyleProp<ViewStyle>;
}

/** A spinner that is centered in its parent. */
export function Loading({ size = "large", color = "grey", style, styleOfContainer }: Props) {
  return (
    <View style={[styles.container, styleOfContainer]}>
      <ActivityIndicator
        accessibilityLabel="加载中"
        size={size}
        color={color}
        style={[styles.spinner, style]}
      />
    </View>
  );
}

/** The placeholder of a list or page whose data has not arrived. */
export function CenteredLoading({ size, color }: Pick<Props, "size" | "color">) {
  return <Loading size={size} color={color} style={styles.wide} />;
}

const styles = StyleSheet.create({
  container: { flex: 1, alignItems: "center", justifyContent: "center" },
  spinner: { marginLeft: 3 },
  wide: { width: "100%", flexDirection: "row", justifyContent: "center" },
});
