import { ScrollView, StyleSheet, View, type StyleProp, type ViewStyle } from "react-native";

import { getEnterpriseAdmins } from "@/actions/organisation/enterprises";
import { changeOpacity } from "@/common/colors";
import { DefaultUserId } from "@/constants/general";
import { Colors } from "@/constants/theme";
import { isDepartmentManager } from "@/domain/departmentTree";
import { Text } from "@/platform/text";
import type { Id } from "@/records/common";
import { getAdminIds, getCurrentEnterprise } from "@/store/enterprise/selectors";
import { useDispatch, useSelector } from "@/store/hooks";
import { getStaffByUserId } from "@/store/staffs/selectors";
import { useLoadMissing } from "@/ui/kit/pages/useLoadMissing";

import { useStaffDepartments } from "./useStaffDepartments";

interface Props {
  userId: Id;
  /** Whether the tags wrap into several lines. Otherwise, they are in a single line that scrolls. */
  wraps?: boolean;
  containerStyle?: StyleProp<ViewStyle>;
}

/** The roles of a member in the current company. */
export function StaffRoleTags(props: Props) {
  const { userId } = props;
  const staff = useSelector((state) => getStaffByUserId(state, userId));
  return staff && !staff.delete_at && userId !== DefaultUserId ? <Tags {...props} /> : null;
}

function Tags({ userId, wraps = false, containerStyle }: Props) {
  const dispatch = useDispatch();
  const departments = useStaffDepartments(userId);
  const creatorId = useSelector(getCurrentEnterprise)?.creator_id;
  const adminIds = useSelector(getAdminIds);
  useLoadMissing(!adminIds, () => dispatch(getEnterpriseAdmins()));

  const managed = departments.filter((department) => isDepartmentManager(department, userId));
  const tags = [
    ...(creatorId === userId ? [{ key: "creator", color: Colors.primary, title: "创建者" }] : []),
    ...(adminIds?.includes(userId) ? [{ key: "admin", color: "#F77234", title: "管理员" }] : []),
    ...managed.map(({ id, name }) => ({ key: String(id), color: "#37BE71", title: `${name}主管` })),
  ];
  if (!tags.length) return null;
  const tagElements = tags.map(({ key, color, title }) => (
    <Text key={key} style={[styles.tag, { color, backgroundColor: changeOpacity(color, 0.1) }]}>
      {title}
    </Text>
  ));
  if (wraps) return <View style={[styles.tags, styles.lines, containerStyle]}>{tagElements}</View>;
  return (
    <ScrollView
      horizontal
      keyboardShouldPersistTaps="always"
      bounces={false}
      showsHorizontalScrollIndicator={false}
      style={[styles.row, containerStyle]}
      contentContainerStyle={styles.tags}
    >
      {tagElements}
    </ScrollView>
  );
}

const styles = StyleSheet.create({
  row: { flexGrow: 0 },
  tags: { gap: 6 },
  lines: { flexDirection: "row", flexWrap: "wrap" },
  tag: { paddingHorizontal: 6, paddingVertical: 2, borderRadius: 4, overflow: "hidden", fontSize: 10 },
});
