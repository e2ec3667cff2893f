import { useState } from "react";
import { ScrollView, StyleSheet } from "react-native";

import { Colors } from "@/constants/theme";
import type { ScreenProps } from "@/navigation/nav";
import type { Id } from "@/records/common";
import type { DataField } from "@/records/definitions";
import { useDispatch } from "@/store/hooks";
import { ClickableText } from "@/ui/kit/buttons/ClickableText";
import { useGuardedPress } from "@/ui/kit/buttons/useGuardedPress";
import { getRuleProps } from "@/ui/kit/forms/dataFields";
import { NoDataPlaceholder } from "@/ui/kit/pages/NoDataPlaceholder";
import { Page } from "@/ui/kit/pages/Page";
import { StaffIcon } from "@/ui/kit/people/StaffIcon";
import { StaffNameCell } from "@/ui/kit/people/StaffNameCell";
import { SelectableRow } from "@/ui/kit/rows/SelectableRow";
import { SwipeableRow } from "@/ui/kit/rows/SwipeableRow";
import { choosePeople } from "@/ui/pickers/choose";

import { useStaffs } from "./StaffFieldEditor";
import type { TaskValues } from "./taskValues";

interface Props {
  field: DataField;
  values: TaskValues;
}

/** Shows the people in one field of a stored task, including changes that colleagues make while the screen is open. */
export default function TaskStaffSelector({ field, values }: ScreenProps<Props>) {
  const dispatch = useDispatch();
  const staffs = useStaffs({ field, values });
  const [pressedId, setPressedId] = useState<Id>();
  const { multiple = false } = field.props;
  const canRemove = !(getRuleProps(field.value_rules).required && staffs.length === 1);

  const choose = useGuardedPress(async () => {
    const people = await dispatch(
      choosePeople({
        mode: multiple ? "multi" : "single",
        title: `选择${field.name}`,
        fixed: new Set(staffs.map(({ user_id }) => user_id)),
      }),
    );
    if (!people?.length) return;
    const userIds = people.map(({ user_id }) => user_id);
    if (multiple) values.addPeople?.(field, userIds);
    else void values.change(field, userIds);
  });

  const isAdding = multiple || !staffs.length;
  return (
    <Page
      title="成员"
      right={<ClickableText clickable text={isAdding ? "添加" : "更换"} pressFunc={choose} />}
    >
      {staffs.length ? (
        <ScrollView>
          {staffs.map((staff) => (
            <SwipeableRow
              key={staff.user_id}
              active={staff.user_id === pressedId}
              onSwipeableWillOpen={() => setPressedId(staff.user_id)}
              rightButtons={
                canRemove
                  ? [
                      {
                        text: "移除",
                        color: Colors.danger,
                        pressAction: () => values.removePeople?.(field, [staff.user_id]),
                      },
                    ]
                  : undefined
              }
            >
              <SelectableRow
                background={Colors.surface}
                itemContentStyle={styles.row}
                avatar={<StaffIcon size={42} avatar={staff.avatar} />}
                description={<StaffNameCell staff={staff} />}
                onPressIn={() => setPressedId(staff.user_id)}
              />
            </SwipeableRow>
          ))}
        </ScrollView>
      ) : (
        <NoDataPlaceholder value="成员" />
      )}
    </Page>
  );
}

const styles = StyleSheet.create({ row: { paddingLeft: 12 } });
