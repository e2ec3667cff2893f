import { useEffect, useMemo } from "react";
import { StyleSheet } from "react-native";

import { loadTasksMembersIfNeed } from "@/actions/work/tasks";
import { loadTodoTasksByUserIdInTeam } from "@/actions/work/teamTasks";
import type { TeamTaskCounts } from "@/client/routes/work";
import type { Id } from "@/records/common";
import type { Task } from "@/records/tasks";
import { duplicateArray } from "@/store/dataHelpers";
import { useDispatch } from "@/store/hooks";
import { getPagingProps } from "@/ui/kit/pages/getPagingProps";
import { LoadFailed } from "@/ui/kit/pages/LoadFailed";
import { CenteredLoading } from "@/ui/kit/pages/Loading";
import { NoDataPlaceholder } from "@/ui/kit/pages/NoDataPlaceholder";
import { usePages } from "@/ui/kit/pages/usePages";
import { RowBoundary } from "@/ui/kit/rows/RowBoundary";
import { SteadyList } from "@/ui/lists/SteadyList";
import { FLOAT_ROOM } from "@/ui/tasks/TaskFloat";

import type { Role, TimeSpan } from "./teamFilter";
import { TeamTaskRow } from "./TeamTaskRow";

const PAGE_SIZE = 20;

interface Props {
  memberIds: Id[];
  role: Role;
  timeRange: TimeSpan;
  loads: number;
  /** Which tasks are listed. */
  status: keyof TeamTaskCounts;
}

export function TeamTaskTable({ memberIds, role, timeRange, loads, status }: Props) {
  const dispatch = useDispatch();
  const query = useMemo(
    () => ({
      member_ids: memberIds,
      role,
      begin_at: timeRange.from,
      end_at: timeRange.to,
      query_type: status,
      count: PAGE_SIZE,
    }),
    [memberIds, role, timeRange, status],
  );
  const pages = usePages(query, async (params, loaded: readonly Task[]) => {
    const page = await dispatch(loadTodoTasksByUserIdInTeam(params, getIds(loaded)));
    if (page.data) void dispatch(loadTasksMembersIfNeed(page.data));
    return page;
  });
  const { refresh } = pages;
  useEffect(() => void refresh(), [refresh, loads]);
  const ids = useMemo(() => pages.items && getIds(pages.items), [pages.items]);
  if (!ids) return pages.hasFailed ? <LoadFailed onRetry={pages.retry} /> : <CenteredLoading />;
  if (!ids.length) return <NoDataPlaceholder />;
  return (
    <SteadyList
      data={ids}
      keyExtractor={getKey}
      renderItem={renderRow}
      estimatedItemSize={73}
      onEndReachedThreshold={1}
      {...getPagingProps(pages)}
      style={styles.list}
      contentContainerStyle={styles.rows}
    />
  );
}

/** Returns each id once, because the pages overlap. */
const getIds = (tasks: readonly Task[]) => duplicateArray(tasks.map(({ id }) => id));

const getKey = (id: Id) => id;
const renderRow = ({ item }: { item: Id }) => (
  <RowBoundary record={item}>
    <TeamTaskRow taskId={item} />
  </RowBoundary>
);

const styles = StyleSheet.create({ list: { flex: 1 }, rows: { padding: 16, paddingBottom: FLOAT_ROOM } });
