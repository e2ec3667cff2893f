import { Pressable, StyleSheet, View } from "react-native";

import { getPostTime } from "@/common/dates";
import { Colors, Type } from "@/constants/theme";
import { getSingleName } from "@/domain/staffNames";
import { goToScreenChannel } from "@/navigation/helpers";
import { Text } from "@/platform/text";
import { getChannelReports } from "@/store/channel_reports/selectors";
import { getChannel } from "@/store/channels/selectors";
import { useSelector } from "@/store/hooks";
import { getStaffByUserId } from "@/store/staffs/selectors";
import { getTaskById } from "@/store/tasks/selectors";
import { useGuardedPress } from "@/ui/kit/buttons/useGuardedPress";
import { StaffIcon } from "@/ui/kit/people/StaffIcon";
import { useToday } from "@/ui/lists/useToday";

import { ReportTexts } from "./ReportTexts";

/** Shows a report with its task. A press opens the channel of the task. */
export function ReportOverviewCard({ id }: { id: number }) {
  useToday();
  const report = useSelector((state) => getChannelReports(state)[id]);
  const author = useSelector((state) => report && getStaffByUserId(state, report.user_id));
  // The report has the name from when it was loaded. The channel of a task is stored only if it has been listed.
  const task = useSelector(
    (state) => report && (getTaskById(state, report.channel_id) ?? getChannel(state, report.channel_id)),
  );
  const open = useGuardedPress(() => report && goToScreenChannel({ channelId: report.channel_id }));
  if (!report) return null;

  const color = report.read ? Colors.hint : Colors.primary;
  return (
    <Pressable role="button" style={styles.card} onPress={open}>
      <View style={styles.top}>
        <Text numberOfLines={2} style={styles.task}>
          {task?.name ?? report.channel_name}
        </Text>
        <Text style={[styles.badge, { color, borderColor: color }]}>{report.read ? "已读" : "未读"}</Text>
      </View>
      <View style={styles.author}>
        {author && <StaffIcon size={28} avatar={author.avatar} />}
        <View style={styles.names}>
          <Text numberOfLines={1} style={Type.note}>
            {getSingleName(author)}
          </Text>
          <Text style={Type.small}>{getPostTime(report.create_at)}</Text>
        </View>
      </View>
      <ReportTexts report={report} colon=":" />
    </Pressable>
  );
}

const styles = StyleSheet.create({
  card: { marginBottom: 12, padding: 16, borderRadius: 8, backgroundColor: Colors.panel },
  top: { flexDirection: "row", alignItems: "flex-start", justifyContent: "space-between", gap: 12 },
  task: { ...Type.row, flex: 1, lineHeight: 24, fontWeight: "bold" },
  badge: {
    marginTop: 2,
    paddingHorizontal: 6,
    borderWidth: 1,
    borderRadius: 4,
    fontSize: 12,
    lineHeight: 18,
  },
  author: { marginTop: 12, flexDirection: "row", alignItems: "center", gap: 8 },
  names: { flex: 1 },
});
