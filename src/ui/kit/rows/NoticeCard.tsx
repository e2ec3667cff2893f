import { useEffect, useState, type ReactNode } from "react";
import { StyleSheet, View } from "react-native";
import { shallowEqual } from "react-redux";

import { getStaffListByUserIds } from "@/actions/organisation/staffs";
import { latestOnly } from "@/actions/request";
import { changeOpacity } from "@/common/colors";
import { formatTime, timeTruncateToMinute } from "@/common/dates";
import { Colors, ElementColors, Type } from "@/constants/theme";
import { formatRepeatRuleToText } from "@/domain/repeatRules";
import { getSingleName } from "@/domain/staffNames";
import { Text } from "@/platform/text";
import type { Id } from "@/records/common";
import type { Notice, NoticeSendingItem } from "@/records/notices";
import type { StaffView } from "@/records/organisation";
import { checkIfChannelMember } from "@/store/channels/members";
import { getChannel } from "@/store/channels/selectors";
import { arrToIdProfileRecord } from "@/store/dataHelpers";
import { getCurrentEnterpriseId } from "@/store/enterprise/selectors";
import { useDispatch, useSelector } from "@/store/hooks";
import { getNoticeDisplayTime, isUnconfirmedNoticeSending } from "@/store/notices/noticeRecords";
import { getAllStaffs } from "@/store/staffs/selectors";
import { getParentNames } from "@/store/tasks/selectors";
import { getCurrentUserId } from "@/store/users/selectors";
import { StaffIcon } from "@/ui/kit/people/StaffIcon";

interface Props {
  notice: Notice;
  /** The delivery to show. When omitted, the reminder itself is shown with its next time. */
  sending?: NoticeSendingItem;
  look?: "message" | "popUp" | "list";
  /** Whether the reminder is over. In a list, its text is then gray. */
  isOver?: boolean;
  /** Shown beside the name, to the left of the card. */
  box?: ReactNode;
}

/** Shows the text of a reminder, its times and its receivers. */
export function NoticeCard({ notice, sending, look = "message", isOver = false, box }: Props) {
  const { name, comment, enterprise_id, channel_id, user_ids, repeat_rule, expire_at } = notice;
  const isPopUp = look === "popUp";
  const isListed = look === "list";
  const color = isListed && !isOver ? Colors.text : Colors.textWeak;
  const times = [
    formatTime(sending?.notice_at ?? getNoticeDisplayTime(notice), "MM-DD HH:mm"),
    formatRepeatRuleToText(repeat_rule),
    expire_at
      ? `终止于${formatTime(expire_at, "YYYY/MM/DD")}`
      : repeat_rule?.type && channel_id && "终止于任务完成",
  ].filter(Boolean);
  return (
    <View>
      {look !== "message" && <TaskLine notice={notice} />}
      <View>
        {box && <View style={styles.box}>{box}</View>}
        <Text style={[styles.name, { color }]}>{name}</Text>
      </View>
      {!!comment && (
        <Text style={[styles.comment, isPopUp && styles.far]}>
          {isListed ? "备注： " : "备注："}
          {comment}
        </Text>
      )}
      <View style={[styles.times, isPopUp && styles.far]}>
        <View style={styles.parts}>
          {times.map((text, i) => (
            <View key={i} style={styles.part}>
              <View style={styles.bar} />
              <Text style={[styles.time, { color }, i === 0 && isOverdue(sending) && styles.overdue]}>
                {text}
              </Text>
            </View>
          ))}
        </View>
      </View>
      {user_ids && <Receivers userIds={user_ids} enterpriseId={enterprise_id} look={look} />}
    </View>
  );
}

/** Shows the task that the reminder belongs to, after the names of its direct parents. */
function TaskLine({ notice: { channel_id, channel_name } }: Pick<Props, "notice">) {
  const parents = useSelector((state) => getParentNames(state, channel_id));
  const channel = useSelector((state) => getChannel(state, channel_id));
  // The channel of a task that the user has left is no longer updated.
  const isMember = checkIfChannelMember(channel, useSelector(getCurrentUserId));
  if (!channel_name) return null;
  return (
    <Text numberOfLines={1} style={styles.task}>
      {parents && `${parents}/`}
      {/* The reminder has the name from when it was loaded. */}
      {(isMember && channel?.name) || channel_name}
    </Text>
  );
}

const isOverdue = (sending: NoticeSendingItem | undefined) =>
  !!sending &&
  isUnconfirmedNoticeSending(sending.status) &&
  sending.notice_at < timeTruncateToMinute(Date.now());

const MAX_SHOWN = 5;

interface ReceiversProps extends Pick<Props, "look"> {
  userIds: Id[];
  enterpriseId: Id;
}

function Receivers({ userIds, enterpriseId, look }: ReceiversProps) {
  const dispatch = useDispatch();
  const isHere = useSelector((state) => getCurrentEnterpriseId(state) === enterpriseId);
  // The store has only the staff of the current company.
  const [others, setOthers] = useState<Record<Id, StaffView>>({});
  const [latest] = useState(latestOnly);
  useEffect(() => {
    void latest(dispatch(getStaffListByUserIds(userIds, enterpriseId))).then((answer) => {
      if (answer?.data && !isHere) setOthers(arrToIdProfileRecord(answer.data, ({ user_id }) => user_id));
    });
    return latest.cancel;
  }, [dispatch, latest, userIds, enterpriseId, isHere]);
  const staffs = useSelector((state) => {
    const staffById = getAllStaffs(state, enterpriseId);
    return userIds.slice(0, MAX_SHOWN).flatMap((id) => staffById?.[id] ?? others[id] ?? []);
  }, shallowEqual);
  if (!userIds.length) return null;

  const more = userIds.length - MAX_SHOWN;
  const isListed = look === "list";
  const size = isListed ? 32 : 22;
  const isFull = (isListed ? more : userIds.length) > 99;
  return (
    <View style={[styles.receivers, look === "popUp" && styles.far]}>
      {staffs.map((staff) => (
        <StaffIcon key={staff.user_id} size={size} avatar={staff.avatar} name={getSingleName(staff)} />
      ))}
      {more > 0 && (
        <View style={[styles.more, { width: size, height: size }]}>
          <Text style={styles.moreText}>{isFull ? "···" : `+${more}`}</Text>
        </View>
      )}
    </View>
  );
}

const styles = StyleSheet.create({
  task: { marginBottom: 6, fontSize: 13, lineHeight: 18, color: Colors.textWeak },
  box: { position: "absolute", left: -34 },
  name: { fontSize: 17, lineHeight: 24, fontWeight: "bold" },
  comment: { marginTop: 2, fontSize: 13, lineHeight: 18, color: Colors.hint },
  far: { marginTop: 12 },
  // Cuts off the bar before the first part of each line.
  times: { marginTop: 2, overflow: "hidden" },
  parts: { marginLeft: -18, flexDirection: "row", flexWrap: "wrap" },
  part: { maxWidth: "100%", flexDirection: "row", alignItems: "center" },
  bar: { width: 2, height: 8, marginHorizontal: 8, backgroundColor: Colors.icon },
  time: { ...Type.small, flexShrink: 1, lineHeight: 18 },
  overdue: { color: Colors.danger },
  receivers: { marginTop: 8, flexDirection: "row", gap: 6 },
  more: {
    borderRadius: 16,
    alignItems: "center",
    justifyContent: "center",
    backgroundColor: changeOpacity(ElementColors.openTask, 0.1),
  },
  moreText: { fontSize: 10, fontWeight: "bold", color: ElementColors.openTask },
});
