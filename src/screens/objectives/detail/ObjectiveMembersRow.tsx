import { useEffect, useState } from "react";
import { Pressable, ScrollView, StyleSheet, View } from "react-native";

import { loadStaffViewsIfNeed } from "@/actions/organisation/staffs";
import { Colors, Type } from "@/constants/theme";
import { getSingleName } from "@/domain/staffNames";
import { showModal } from "@/navigation/helpers";
import { Text } from "@/platform/text";
import type { ObjectiveInfo } from "@/records/objectives";
import { useDispatch, useSelector } from "@/store/hooks";
import { getObjectiveMemberIds } from "@/store/objectives/selectors";
import { makeGetStaffs } from "@/store/staffs/selectors";
import { useGuardedPress } from "@/ui/kit/buttons/useGuardedPress";
import { IconFont } from "@/ui/kit/icons/IconFont";
import { useLoad } from "@/ui/kit/pages/useLoad";
import { StaffIcon, type ChannelMemberRole } from "@/ui/kit/people/StaffIcon";

export function ObjectiveMembersRow({ objective }: { objective: ObjectiveInfo }) {
  const dispatch = useDispatch();
  const { id, admin_ids, participant_ids } = objective;
  const [getStaffs] = useState(makeGetStaffs);
  const memberIds = useSelector((state) => getObjectiveMemberIds(state, id));
  const staffs = useSelector((state) => getStaffs(state, memberIds));
  const { loader } = useLoad(() => dispatch(loadStaffViewsIfNeed(memberIds)));
  useEffect(() => loader.start(), [loader, memberIds]);

  const open = useGuardedPress(() => showModal("ChannelMembers", { channelId: id }));
  const renderIcons = (ids: string[] = [], role?: ChannelMemberRole) =>
    ids.map(
      (userId) =>
        staffs[userId] && (
          <StaffIcon
            key={`${role}${userId}`}
            size={32}
            avatar={staffs[userId].avatar}
            name={getSingleName(staffs[userId])}
            iChannelMemberRole={role}
          />
        ),
    );
  return (
    <Pressable accessibilityRole="button" onPress={open} style={styles.row}>
      <View style={styles.line}>
        <Text style={styles.title}>成员({Object.keys(staffs).length})</Text>
        <IconFont name="choice" size={20} color={Colors.icon} />
      </View>
      <ScrollView
        horizontal
        // Otherwise, Android swipes the page of the objective.
        nestedScrollEnabled
        showsHorizontalScrollIndicator={false}
        style={styles.list}
        contentContainerStyle={styles.people}
      >
        {renderIcons(admin_ids, "Admin")}
        {renderIcons(participant_ids)}
      </ScrollView>
    </Pressable>
  );
}

const styles = StyleSheet.create({
  row: { paddingHorizontal: 16, paddingVertical: 12, gap: 12 },
  line: {
    // Aligns the arrow with those of the rows below.
    marginRight: -10,
    flexDirection: "row",
    alignItems: "center",
    justifyContent: "space-between",
  },
  title: Type.row,
  // Not wider than the avatars: on Android, a swipe that starts on this list never turns the page.
  list: { alignSelf: "flex-start", maxWidth: "100%" },
  people: { gap: 8 },
});
