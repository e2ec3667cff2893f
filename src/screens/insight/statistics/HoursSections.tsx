import { useMemo, useState, type ReactNode } from "react";
import { StyleSheet, View } from "react-native";

import {
  loadStatisticTaskDepartmentsWorkHours,
  loadStatisticTaskMembersWorkHours,
} from "@/actions/work/taskStatistics";
import { loadTaskWorkHoursSummary } from "@/actions/work/workHours";
import type { TaskDepartmentMembers } from "@/client/routes/progress";
import { ChartColors, Colors } from "@/constants/theme";
import { getSingleName } from "@/domain/staffNames";
import { sumHours } from "@/domain/workHours";
import type { Id } from "@/records/common";
import { useDispatch } from "@/store/hooks";
import { Donut, foldSlices } from "@/ui/charts/Donut";
import { HoursBars } from "@/ui/charts/HoursBars";
import { WorkHoursHistogram, type HistogramGroup } from "@/ui/charts/WorkHoursHistogram";
import { FilterPopover } from "@/ui/kit/dialogs/FilterPopover";
import { IconFont } from "@/ui/kit/icons/IconFont";
import { Loaded } from "@/ui/kit/pages/Loaded";
import { NoDataPlaceholder } from "@/ui/kit/pages/NoDataPlaceholder";

import { ChartCard } from "./ChartCard";
import { useFetchedValue, type FetchedValue } from "./useFetchedValue";

function Body<T>({ fetched, children }: { fetched: FetchedValue<T>; children: (value: T) => ReactNode }) {
  return (
    <View style={styles.body}>
      <Loaded {...fetched}>{children}</Loaded>
    </View>
  );
}

export function WorkHoursSection({ taskId }: { taskId: Id }) {
  const dispatch = useDispatch();
  const summary = useFetchedValue(() => dispatch(loadTaskWorkHoursSummary(taskId)));
  return (
    <ChartCard title="工时统计图">
      <Body fetched={summary}>
        {({ work_hours, children_work_hours, est_work_hours, est_children_work_hours }) => {
          const used = sumHours(work_hours, children_work_hours);
          const estimated = sumHours(est_work_hours, est_children_work_hours);
          if (!used && !estimated) return <NoDataPlaceholder />;
          return (
            <HoursBars
              bars={[
                { name: "已消耗", value: used, color: ChartColors.usedHours },
                { name: "预计", value: estimated, color: ChartColors.estimatedHours },
              ]}
            />
          );
        }}
      </Body>
    </ChartCard>
  );
}

const MAX_DEPARTMENTS = 6;

export function DepartmentMembersSection({ members }: { members: FetchedValue<TaskDepartmentMembers> }) {
  return (
    <ChartCard title="成员部门来源分布图">
      <Body fetched={members}>
        {({ member_count, department_members }) => {
          if (!department_members) return <NoDataPlaceholder />;
          const slices = department_members
            .map(({ name, user_ids }) => ({ name, count: user_ids?.length ?? 0 }))
            .sort((one, other) => other.count - one.count)
            .map((slice, i) => ({ ...slice, color: ChartColors.slices[i] ?? ChartColors.otherSlices }));
          const shown = foldSlices(slices, MAX_DEPARTMENTS, ChartColors.slices.at(-1)!);
          return <Donut caption="总人数" total={member_count} slices={shown} />;
        }}
      </Body>
    </ChartCard>
  );
}

export function DepartmentWorkHoursSection({ taskId }: { taskId: Id }) {
  const dispatch = useDispatch();
  const hours = useFetchedValue(() => dispatch(loadStatisticTaskDepartmentsWorkHours(taskId)));
  const groups = useMemo(
    () =>
      hours.value?.map(({ id, name, work_hours }) => ({ key: `d-${id}`, name, values: [work_hours ?? 0] })),
    [hours.value],
  );
  return (
    <ChartCard title="各部门实际总工时消耗图">
      <Body fetched={hours}>{() => <Histogram groups={groups} />}</Body>
    </ChartCard>
  );
}

const EVERYBODY = "All";

interface MemberHoursProps {
  taskId: Id;
  /** Used only for the department filter. The hours are shown without it too. */
  members: TaskDepartmentMembers | undefined;
}

export function MemberWorkHoursSection({ taskId, members }: MemberHoursProps) {
  const dispatch = useDispatch();
  const hours = useFetchedValue(() => dispatch(loadStatisticTaskMembersWorkHours(taskId)));
  const [chosen, setChosen] = useState(EVERYBODY);
  const departments = members?.department_members;
  const groups = useMemo(() => {
    const department = departments?.find(({ id }) => String(id) === chosen);
    return hours.value
      ?.filter(({ user_id }) => chosen === EVERYBODY || department?.user_ids?.includes(user_id))
      .map((row) => ({
        key: row.user_id,
        name: getSingleName(row) ?? "",
        values: [row.est_work_hours ?? 0, row.work_hours ?? 0],
      }));
  }, [hours.value, departments, chosen]);
  const picker = (
    <FilterPopover
      filterOptions={[
        { value: EVERYBODY, title: "所有部门" },
        ...(departments ?? []).map(({ id, name }) => ({ value: String(id), title: name })),
      ]}
      filterValue={chosen}
      handleFilter={setChosen}
      icon={<IconFont name="lower" size={12} color={Colors.textWeak} />}
      iconShowAtRight
      maxlength={6}
    />
  );
  return (
    <ChartCard title="各成员实际总工时消耗图" extraContent={picker}>
      <Body fetched={hours}>{() => <Histogram groups={groups} />}</Body>
    </ChartCard>
  );
}

const Histogram = ({ groups }: { groups: HistogramGroup[] | undefined }) =>
  groups?.length ? <WorkHoursHistogram data={groups} /> : <NoDataPlaceholder />;

const styles = StyleSheet.create({ body: { minHeight: 150 } });
