import { Fragment, useEffect, useState } from "react";
import { ScrollView, StyleSheet } from "react-native";

import { loadStaffViewsIfNeed } from "@/actions/organisation/staffs";
import { Type } from "@/constants/theme";
import { getSingleName } from "@/domain/staffNames";
import { showModal } from "@/navigation/helpers";
import { Text } from "@/platform/text";
import type { Id } from "@/records/common";
import { useDispatch, useSelector } from "@/store/hooks";
import { makeGetStaffsByUserIds } from "@/store/staffs/selectors";
import { getTaskMemberIds } from "@/store/tasks/members";
import { useGuardedPress } from "@/ui/kit/buttons/useGuardedPress";
import { TagsSetting } from "@/ui/kit/forms/TagsSetting";
import { StaffIcon } from "@/ui/kit/people/StaffIcon";
import { ItemType } from "@/ui/kit/rows/SettingListItem";
import { choosePeople } from "@/ui/pickers/choose";

import { FieldRow } from "./FieldRow";
import { toValues } from "./options";
import { ReadOnlyRow } from "./ReadOnlyRow";
import type { TaskFieldProps } from "./TaskField";
import { useFieldValue } from "./taskValues";
import { useFieldProps } from "./useFieldProps";

/** Returns the people in a field, as far as they are in the store. */
export function useStaffs({ field, values }: Pick<TaskFieldProps, "field" | "values">) {
  const value = useFieldValue(values, field);
  const [getStaffs] = useState(makeGetStaffsByUserIds);
  return (
    useSelector((state) => getStaffs(state, typeof value === "string" ? [value] : (value as Id[]))) ?? []
  );
}

export function StaffFieldEditor(props: TaskFieldProps) {
  return props.vertical ? <StaffTagsField {...props} /> : <StaffRow {...props} />;
}

function StaffRow({ field, values, disabled, preview }: TaskFieldProps) {
  const staffs = useStaffs({ field, values });
  const open = useGuardedPress(() => showModal("TaskStaffSelector", { field, values }));
  if (preview)
    return (
      <ReadOnlyRow label={field.name}>
        {staffs.map((staff) => (
          <Fragment key={staff.user_id}>
            <StaffIcon size={24} avatar={staff.avatar} />
            <Text style={styles.name}>{getSingleName(staff)}</Text>
          </Fragment>
        ))}
      </ReadOnlyRow>
    );
  return (
    <FieldRow
      label={field.name}
      itemType={ItemType.Element}
      itemValue={
        <ScrollView
          horizontal
          // Otherwise, Android swipes the page of the task.
          nestedScrollEnabled
          keyboardShouldPersistTaps="always"
          showsHorizontalScrollIndicator={false}
          style={styles.line}
          contentContainerStyle={styles.people}
        >
          {staffs.map((staff) => (
            <StaffIcon key={staff.user_id} size={32} avatar={staff.avatar} name={getSingleName(staff)} />
          ))}
        </ScrollView>
      }
      itemAction={disabled ? undefined : open}
    />
  );
}

const nobody: Id[] = [];

function StaffTagsField({ field, values, parentId, disabled }: TaskFieldProps) {
  const dispatch = useDispatch();
  const hasSuggestions = !!parentId && field.id === "participant_ids";
  const suggestedIds = useSelector((state) => (hasSuggestions ? getTaskMemberIds(state, parentId) : nobody));
  useEffect(() => void dispatch(loadStaffViewsIfNeed(suggestedIds)), [dispatch, suggestedIds]);
  const [getSuggested] = useState(makeGetStaffsByUserIds);
  const suggested = useSelector((state) => getSuggested(state, suggestedIds)) ?? [];
  const staffs = useStaffs({ field, values });
  const userIds = toValues(useFieldValue(values, field)) as Id[];
  const { formProps } = useFieldProps(values, field, "选择");
  const { multiple } = field.props;
  const change = (userIds: Id[]) => void values.change(field, userIds);

  const choose = async () => {
    const people = await dispatch(
      choosePeople({
        title: `选择${field.name}`,
        suggested,
        groupSuggested: suggested.length > 0,
        ...(multiple
          ? { mode: "multi", start: staffs }
          : { mode: "single", disabled: new Set(staffs.map(({ user_id }) => user_id)) }),
      }),
    );
    if (people) change(people.map(({ user_id }) => user_id));
  };
  return (
    <TagsSetting
      {...formProps}
      disabled={disabled}
      value={{ tags: staffs.map((staff) => ({ id: staff.user_id, name: getSingleName(staff)! })) }}
      optionAction={choose}
      deleteTagAction={(id) => change(userIds.filter((userId) => userId !== id))}
    />
  );
}

const styles = StyleSheet.create({
  // The width of four avatars, so that none is cut off.
  line: { flexGrow: 0, maxWidth: 146 },
  people: { gap: 6 },
  name: { ...Type.note, flexShrink: 1 },
});
