import { useEffect } from "react";
import { StyleSheet, View } from "react-native";
import { shallowEqual } from "react-redux";

import { loadStaffViewsIfNeed } from "@/actions/messaging/staffs";
import { changeOpacity } from "@/common/colors";
import { formatTime, timeTruncateToMinute } from "@/common/dates";
import { formatRepeatRuleToText } from "@/common/repeatRules";
import { Colors, Marks, Type } from "@/constants/theme";
import { Text } from "@/platform/text";
import type { Id } from "@/records/common";
import type { Notice, NoticeSendingItem } from "@/records/notices";
import { useDispatch, useSelector } from "@/store/hooks";
import { getNoticeDisplayTime, isUnconfirmedNoticeSending } from "@/store/notices/noticeRecords";
import { getCurrentEnterpriseAllStaffs } from "@/store/staffs/selectors";
import { StaffIcon } from "@/ui/kit/people/StaffIcon";

interface Props {
  notice: Notice;
  /** The delivery that is shown; without it the reminder itself with its next time. */
  sending?: NoticeSendingItem;
  /** With more room between the lines. */
  open?: boolean;
}

/** What a reminder says, when it comes and to whom. */
export function NoticeCard({ notice, sending, open = false }: Props) {
  const { name, comment, user_ids, repeat_rule, expire_at } = notice;
  const times = [
    formatTime(sending?.notice_at ?? getNoticeDisplayTime(notice), "MM-DD HH:mm"),
    formatRepeatRuleToText(repeat_rule),
    expire_at ? `终止于${formatTime(expire_at, "YYYY/MM/DD")}` : repeat_rule.type && "终止于任务完成",
  ].filter(Boolean);
  return (
    <View>
      <Text style={styles.name}>{name}</Text>
      {!!comment && <Text style={[styles.comment, open && styles.far]}>备注：{comment}</Text>}
      <View style={[styles.times, open && styles.far]}>
        <View style={styles.parts}>
          {times.map((text, i) => (
            <View key={i} style={styles.part}>
              <View style={styles.bar} />
              <Text style={[styles.time, i === 0 && isOverdue(sending) && styles.overdue]}>{text}</Text>
            </View>
          ))}
        </View>
      </View>
      <Receivers userIds={user_ids} open={open} />
    </View>
  );
}

const isOverdue = (sending: NoticeSendingItem | undefined) =>
  !!sending &&
  isUnconfirmedNoticeSending(sending.status) &&
  sending.notice_at < timeTruncateToMinute(Date.now());

const SHOWN = 5;

function Receivers({ userIds, open }: { userIds: Id[]; open: boolean }) {
  const dispatch = useDispatch();
  useEffect(() => void dispatch(loadStaffViewsIfNeed(userIds)), [dispatch, userIds]);
  const staffs = useSelector((state) => {
    const known = getCurrentEnterpriseAllStaffs(state);
    return userIds.slice(0, SHOWN).flatMap((id) => known[id] ?? []);
  }, shallowEqual);
  if (!userIds.length) return null;

  const more = userIds.length - SHOWN;
  return (
    <View style={[styles.receivers, open && styles.far]}>
      {staffs.map(({ user_id, avatar }) => (
        <StaffIcon key={user_id} size={22} avatar={avatar} />
      ))}
      {more > 0 && (
        <View style={styles.more}>
          <Text style={styles.moreText}>{userIds.length > 99 ? "···" : `+${more}`}</Text>
        </View>
      )}
    </View>
  );
}

const styles = StyleSheet.create({
  name: { fontSize: 17, lineHeight: 24, fontWeight: "bold", color: Colors.textWeak },
  comment: { marginTop: 2, fontSize: 13, lineHeight: 18, color: Colors.hint },
  far: { marginTop: 12 },
  // The bar before the first part of each line lies outside and is cut off.
  times: { marginTop: 2, overflow: "hidden" },
  parts: { marginLeft: -18, flexDirection: "row", flexWrap: "wrap" },
  part: { maxWidth: "100%", flexDirection: "row", alignItems: "center" },
  bar: { width: 2, height: 8, marginHorizontal: 8, backgroundColor: Colors.icon },
  time: { ...Type.small, flexShrink: 1, lineHeight: 18 },
  overdue: { color: Colors.danger },
  receivers: { marginTop: 8, flexDirection: "row", gap: 6 },
  more: {
    width: 22,
    height: 22,
    borderRadius: 11,
    alignItems: "center",
    justifyContent: "center",
    backgroundColor: changeOpacity(Marks.openTask, 0.1),
  },
  moreText: { fontSize: 10, fontWeight: "bold", color: Marks.openTask },
});
