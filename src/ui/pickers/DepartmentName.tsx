import { StyleSheet, View } from "react-native";

import { Type } from "@/constants/theme";
import { computePersonCount } from "@/domain/departmentTree";
import { Text } from "@/platform/text";
import type { DepartmentView } from "@/records/organisation";

/** The name of a department and the number of its people, which stays visible next to a long name. */
export function DepartmentName({ department, color }: { department: DepartmentView; color?: string }) {
  const style = [styles.text, !!color && { color }];
  return (
    <>
      <Text numberOfLines={2} style={[style, styles.name]}>
        {department.name}
      </Text>
      <View>
        <Text style={style}>{`  (${computePersonCount(department)})`}</Text>
      </View>
    </>
  );
}

const styles = StyleSheet.create({
  // The same line height for Chinese characters and digits keeps them aligned.
  text: { ...Type.row, lineHeight: 24 },
  name: { flexShrink: 1 },
});
