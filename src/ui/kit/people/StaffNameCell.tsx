import { StyleSheet, View } from "react-native";

import { Colors, Type } from "@/constants/theme";
import { getFullNameOfStaff } from "@/domain/staffNames";
import { Text } from "@/platform/text";
import type { StaffView } from "@/records/organisation";

interface Props {
  staff: Pick<StaffView, "name" | "nickname" | "duty"> | null | undefined;
}

/** A member's full name with the duty under it. */
export function StaffNameCell({ staff }: Props) {
  if (!staff) return null;
  return (
    <View style={styles.cell}>
      <Text numberOfLines={2} style={styles.name}>
        {getFullNameOfStaff(staff)}
      </Text>
      {!!staff.duty && (
        <Text numberOfLines={1} style={styles.duty}>
          {staff.duty}
        </Text>
      )}
    </View>
  );
}

const styles = StyleSheet.create({
  cell: { flex: 1, justifyContent: "center" },
  // With this line height, two lines of the name and the duty fit into a row.
  name: { ...Type.row, lineHeight: 22 },
  duty: { marginTop: 8, fontSize: 14, lineHeight: 16, color: Colors.hint },
});
