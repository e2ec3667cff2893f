import { useState } from "react";
import { StyleSheet } from "react-native";

import { modifyObjectiveBeginEndAt } from "@/actions/work/objectives";
import { formatTime, getTimeRange } from "@/common/dates";
import { ElementColors } from "@/constants/theme";
import { exceedsPeriod } from "@/domain/objectivePlans";
import { moveIntoFirstMonth, moveIntoLastMonth } from "@/domain/objectiveTrees";
import { Text } from "@/platform/text";
import { getParentIdsInChannel } from "@/store/channels/selectors";
import { useDispatch, useSelector } from "@/store/hooks";
import { makeGetObjectivesByIds } from "@/store/objectives/selectors";
import { DatePickerItem } from "@/ui/kit/forms/DatePickerItem";

import { sendChange } from "../changes";
import type { RowProps } from "./ObjectiveDetailTab";

const toMonth = (time: number) => formatTime(time, "YYYY-MM");

/** Edits the period of an objective, from the start of one month to the end of another. */
export function ObjectiveTimeRows({ objective, operable }: RowProps) {
  const dispatch = useDispatch();
  const { id, begin_at, end_at } = objective;
  const [getParents] = useState(makeGetObjectivesByIds);
  const parents = useSelector((state) => getParents(state, getParentIdsInChannel(state, id)));
  const exceededParent = parents?.findLast((parent) => exceedsPeriod(objective, parent));

  const pickBegin = (date: Date) => {
    const time = getTimeRange("month", +date).startTime;
    if (time !== begin_at) void dispatch(sendChange(modifyObjectiveBeginEndAt(id, { begin_at: time })));
  };
  const pickEnd = (date: Date) => {
    const time = getTimeRange("month", +date).endTime;
    if (time !== end_at) void dispatch(sendChange(modifyObjectiveBeginEndAt(id, { end_at: time })));
  };
  const pickerProps = { dateMode: "month", disabled: !operable } as const;
  return (
    <>
      <DatePickerItem
        {...pickerProps}
        label="起始时间"
        itemValue={moveIntoFirstMonth(begin_at)}
        onDateChange={pickBegin}
      />
      <DatePickerItem
        {...pickerProps}
        label="截止时间"
        itemValue={moveIntoLastMonth(end_at)}
        onDateChange={pickEnd}
      />
      {exceededParent && (
        <Text accessibilityRole="alert" style={styles.warning}>
          • 起止日期超出父目标的起止日期（{toMonth(moveIntoFirstMonth(exceededParent.begin_at))} ~{" "}
          {toMonth(moveIntoLastMonth(exceededParent.end_at))}
          ），请调整以确保在父目标日期范围内
        </Text>
      )}
    </>
  );
}

const styles = StyleSheet.create({
  warning: {
    minHeight: 48,
    paddingRight: 16,
    paddingVertical: 6,
    fontSize: 13,
    lineHeight: 18,
    color: ElementColors.planWarning,
  },
});
