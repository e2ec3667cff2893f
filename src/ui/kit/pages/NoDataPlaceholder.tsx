import { Image, StyleSheet, View, type StyleProp, type ViewStyle } from "react-native";

import { Colors } from "@/constants/theme";
import { Text } from "@/platform/text";

import picture from "@assets/pictures/no_data.png";

interface Props {
  /** The name of the missing data, shown after "暂无". */
  value?: string;
  additionalContainerStyle?: StyleProp<ViewStyle>;
}

export function NoDataPlaceholder({ value = "数据", additionalContainerStyle }: Props) {
  return (
    <View style={[styles.container, additionalContainerStyle]}>
      <View>
        <Image source={picture} style={styles.picture} />
        <Text style={styles.text}>暂无{value}</Text>
      </View>
    </View>
  );
}

const styles = StyleSheet.create({
  container: { flexGrow: 1, alignItems: "center", justifyContent: "center" },
  picture: { width: 200, height: 170 },
  text: {
    position: "absolute",
    bottom: 8,
    width: "100%",
    textAlign: "center",
    fontSize: 14,
    fontWeight: "bold",
    color: Colors.inactive,
  },
});
