import { useState } from "react";
import { ScrollView, StyleSheet, useWindowDimensions } from "react-native";
import { useSafeAreaInsets } from "react-native-safe-area-context";

import type { Answer } from "@/navigation/askFor";
import type { ScreenProps } from "@/navigation/nav";
import { BarTitle } from "@/ui/kit/bars/BarTitle";
import { NavBarLayout } from "@/ui/kit/bars/NavBarLayout";
import { ClickableText } from "@/ui/kit/buttons/ClickableText";
import { BottomSheet } from "@/ui/kit/dialogs/BottomSheet";

import type { MemberSources } from "./memberSources";
import { MonthSelect } from "./MonthSelect";
import { RoleSelect } from "./RoleSelect";
import { StaffSelect } from "./StaffSelect";
import type { FilterField, TeamFilter } from "./teamFilter";
import { TimeRangeSelect } from "./TimeRangeSelect";

interface Props {
  fields: FilterField[];
  filter: TeamFilter;
  sources: MemberSources | undefined;
  /**
   * Receives only the changed fields. The others must keep their identity, because the views load again when it
   * changes.
   */
  answer: Answer<Partial<TeamFilter>>;
}

/** A sheet to choose the people and the period for a view of the team's work. */
export default function OverviewTeamFilter(props: ScreenProps<Props>) {
  const { componentId, fields, filter, sources, answer } = props;
  const insets = useSafeAreaInsets();
  const { height } = useWindowDimensions();
  const [changes, setChanges] = useState<Partial<TeamFilter>>({});
  const { members, role, timeRange, months } = { ...filter, ...changes };
  const change = (more: Partial<TeamFilter>) => setChanges((previous) => ({ ...previous, ...more }));
  const canClose = !changes.timeRange || timeRange.from < timeRange.to;

  const sections = {
    members: (
      <StaffSelect
        key="members"
        value={members}
        sources={sources}
        onChange={(members) => change({ members })}
      />
    ),
    role: <RoleSelect key="role" value={role} onChange={(role) => change({ role })} />,
    timeRange: (
      <TimeRangeSelect key="timeRange" value={timeRange} onChange={(timeRange) => change({ timeRange })} />
    ),
    months: <MonthSelect key="months" value={months} onChange={(months) => change({ months })} />,
  };
  return (
    <BottomSheet
      componentId={componentId}
      label="筛选"
      style={[styles.sheet, { height: height - insets.top - TOP_MARGIN }]}
    >
      {({ leave, finish }) => (
        <>
          <NavBarLayout
            leftButtons={<ClickableText clickable text="取消" pressFunc={leave} />}
            titles={<BarTitle>筛选</BarTitle>}
            rightButtons={
              <ClickableText
                clickable={canClose}
                text="确定"
                pressFunc={() => finish(() => void answer.submit(changes))}
              />
            }
          />
          <ScrollView style={styles.fill}>{fields.map((field) => sections[field])}</ScrollView>
        </>
      )}
    </BottomSheet>
  );
}

/** The height above the sheet that leaves the page behind it visible. */
const TOP_MARGIN = 48;

const styles = StyleSheet.create({
  sheet: { overflow: "hidden" },
  fill: { flex: 1 },
});
