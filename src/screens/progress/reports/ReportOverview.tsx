import { useEffect, useMemo, useState } from "react";
import { StyleSheet, View, type ListRenderItemInfo } from "react-native";

import type { ReportStatus } from "@/actions/work/reports";
import { Colors, Type } from "@/constants/theme";
import { showOperateResult } from "@/navigation/helpers";
import type { ScreenProps } from "@/navigation/nav";
import { Text } from "@/platform/text";
import { FilterPopover } from "@/ui/kit/dialogs/FilterPopover";
import { IconFont } from "@/ui/kit/icons/IconFont";
import { PagedList } from "@/ui/kit/pages/PagedList";
import { FLOAT_ROOM } from "@/ui/tasks/TaskFloat";

import { groupByDay, type ReportRow } from "./days";
import { ReportOverviewCard } from "./ReportOverviewCard";
import { useOverviewReports, useMarkReportsRead } from "./useReports";

const dataTypes = [
  { value: "all", title: "全部" },
  { value: "unread", title: "未读" },
] as const;

/** A page of the first tab with the progress reports of the whole company. */
export default function ReportOverview({ componentId }: ScreenProps) {
  const [status, setStatus] = useState<ReportStatus>("all");
  return (
    <View style={styles.screen}>
      <View style={styles.bar}>
        <FilterPopover
          filterOptions={dataTypes}
          filterValue={status}
          handleFilter={setStatus}
          icon={<IconFont name="lower" size={12} color={Colors.textWeak} />}
          iconShowAtRight
          triggerStyle={styles.trigger}
        />
      </View>
      <ReportList key={status} status={status} componentId={componentId} />
    </View>
  );
}

/**
 * Mounted separately for each filter, because the loading state and the reports marked as read belong to one filter.
 */
function ReportList({ status, componentId }: ScreenProps<{ status: ReportStatus }>) {
  const { pages, keep } = useOverviewReports(status);
  const markAsRead = useMarkReportsRead(componentId, keep);
  const { items: reports, hasFailed } = pages;
  const rows = useMemo(() => reports && groupByDay(reports), [reports]);
  useEffect(() => {
    if (hasFailed) void showOperateResult(false, "获取进展汇报失败");
  }, [hasFailed]);
  return (
    <PagedList
      pages={{ ...pages, items: rows }}
      emptyText="进展汇报"
      keyExtractor={getKey}
      renderItem={renderRow}
      onVisible={(shown) => markAsRead(shown.flatMap((row) => (row.type === "data" ? row.id : [])))}
      contentContainerStyle={styles.list}
    />
  );
}

const getKey = ({ id }: ReportRow) => String(id);

const renderRow = ({ item }: ListRenderItemInfo<ReportRow>) =>
  item.type === "day" ? <Text style={styles.day}>{item.text}</Text> : <ReportOverviewCard id={item.id} />;

const styles = StyleSheet.create({
  screen: { flex: 1 },
  bar: { height: 36, paddingHorizontal: 16, flexDirection: "row", alignItems: "center" },
  trigger: { paddingHorizontal: 0, backgroundColor: "transparent" },
  list: { paddingHorizontal: 16, paddingBottom: FLOAT_ROOM },
  day: { ...Type.note, marginTop: 12, marginBottom: 8 },
});
