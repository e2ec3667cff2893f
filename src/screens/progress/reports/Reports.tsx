import { useEffect } from "react";
import { Pressable, StyleSheet, View, type ListRenderItemInfo } from "react-native";

import { deleteChannelReport } from "@/actions/work/reports";
import { formatTime } from "@/common/dates";
import { Colors, Type } from "@/constants/theme";
import { getReportContent } from "@/domain/reportTexts";
import { getSingleName } from "@/domain/staffNames";
import { alert } from "@/navigation/alert";
import { showModal, showModalOverCurrentContext, showOperateResult } from "@/navigation/helpers";
import type { ScreenProps } from "@/navigation/nav";
import { Text } from "@/platform/text";
import type { Id } from "@/records/common";
import type { ChannelReport } from "@/records/tasks";
import { useDispatch, useSelector } from "@/store/hooks";
import { getStaffByUserId } from "@/store/staffs/selectors";
import { isTaskMember } from "@/store/tasks/members";
import type { Thunk } from "@/store/types";
import { getCurrentUserId } from "@/store/users/selectors";
import { useGuardedPress } from "@/ui/kit/buttons/useGuardedPress";
import { copyAndShowResult } from "@/ui/kit/dialogs/copyAndShowResult";
import { Page } from "@/ui/kit/pages/Page";
import { PagedList } from "@/ui/kit/pages/PagedList";
import { StaffIcon } from "@/ui/kit/people/StaffIcon";

import { AddRow } from "../AddRow";
import { ReportTexts } from "./ReportTexts";
import { useMarkReportsRead, useTaskReports } from "./useReports";

interface Props {
  channelId: Id;
  title?: string;
}

/** The progress reports of a task. */
export default function Reports({ componentId, channelId, title = "进展汇报" }: ScreenProps<Props>) {
  const isMember = useSelector((state) => isTaskMember(state, channelId));
  const pages = useTaskReports(channelId);
  const markAsRead = useMarkReportsRead(componentId);
  const { hasFailed } = pages;
  useEffect(() => {
    if (hasFailed) alert("请稍后重试");
  }, [hasFailed]);

  return (
    <Page title={title}>
      {isMember && (
        <AddRow
          text="新建进展汇报"
          onPress={() => showModal("ReportForm", { title: "新建进展汇报", taskId: channelId })}
        />
      )}
      <PagedList
        pages={pages}
        emptyText="进展汇报"
        renderItem={renderReport}
        onVisible={(reports) => markAsRead(reports.map(({ id }) => id))}
        contentContainerStyle={styles.list}
      />
    </Page>
  );
}

const renderReport = ({ item }: ListRenderItemInfo<ChannelReport>) => <ReportItem report={item} />;

function ReportItem({ report }: { report: ChannelReport }) {
  const dispatch = useDispatch();
  const author = useSelector((state) => getStaffByUserId(state, report.user_id));
  return (
    <Pressable role="button" style={styles.card} onPress={useGuardedPress(() => dispatch(openMenu(report)))}>
      <View style={styles.author}>
        <StaffIcon size={42} avatar={author?.avatar} />
        <View style={styles.names}>
          <Text numberOfLines={1} style={styles.name}>
            {getSingleName(author)}
          </Text>
          <Text style={Type.small}>{formatTime(report.update_at, "YYYY-MM-DD HH:mm")}</Text>
        </View>
      </View>
      <ReportTexts report={report} contentName="进展" colon="：" />
    </Pressable>
  );
}

/** Opens the menu of a report. Members can edit and delete their own reports. */
const openMenu =
  (report: ChannelReport): Thunk<void> =>
  (dispatch, getState) => {
    const { id, channel_id, user_id } = report;
    const isOwn = user_id === getCurrentUserId(getState()) && isTaskMember(getState(), channel_id);
    const copy = () => copyAndShowResult(getReportContent(report, getStaffByUserId(getState(), user_id)));
    const modify = () => showModal("ReportForm", { title: "修改进展汇报", report, taskId: channel_id });
    const remove = async () => {
      const { error } = await dispatch(deleteChannelReport(channel_id, id));
      void showOperateResult(!error, error ? "请稍后重试" : "删除成功");
    };
    const askToRemove = () =>
      alert("确定删除这个进展汇报吗?", "", [{ text: "不" }, { text: "删除", onPress: remove }]);
    showModalOverCurrentContext("OptionsModal", {
      items: [
        { text: "复制进展汇报", action: copy },
        ...(isOwn
          ? [
              { text: "修改进展汇报", action: modify },
              { text: "删除", action: askToRemove },
            ]
          : []),
      ],
    });
  };

const styles = StyleSheet.create({
  list: { paddingHorizontal: 16, paddingVertical: 8, gap: 12 },
  card: { padding: 16, borderRadius: 8, backgroundColor: Colors.panel },
  author: { flexDirection: "row", alignItems: "center", gap: 12 },
  names: { flex: 1, gap: 2 },
  name: { ...Type.body, fontWeight: "bold" },
});
