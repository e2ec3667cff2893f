import { StyleSheet, View } from "react-native";

import { Type } from "@/constants/theme";
import { Text } from "@/platform/text";

/** Shown in place of results, when no term is entered yet or nothing was found. */
export function SearchEmptyText({ noResult }: { noResult: boolean }) {
  return (
    <View style={styles.container}>
      <Text style={styles.text}>
        {noResult ? "找不到匹配的结果，请输入其他关键词搜索" : "请输入关键字搜索"}
      </Text>
    </View>
  );
}

const styles = StyleSheet.create({
  container: { flex: 1, alignItems: "center", justifyContent: "center", padding: 24 },
  text: { ...Type.note, textAlign: "center" },
});
