import { useEffect, useEffectEvent, useState } from "react";
import { StyleSheet, View } from "react-native";

import { loadAllFilters } from "@/actions/work/filters";
import { Colors, ElementColors } from "@/constants/theme";
import type { FilterCondition } from "@/records/filters";
import { makeGetFilters } from "@/store/filters/selectors";
import { useDispatch, useSelector } from "@/store/hooks";
import { getCurrentUserId } from "@/store/users/selectors";
import { FilterPopover } from "@/ui/kit/dialogs/FilterPopover";
import { IconFont } from "@/ui/kit/icons/IconFont";
import { useLoadMissing } from "@/ui/kit/pages/useLoadMissing";

interface Props {
  /** Called with the conditions of the selected filter, or undefined for all tasks. */
  onFilterSelected: (conditions: FilterCondition | undefined) => void;
}

const ALL = "All";
const ownRoles = { participant_ids: "我参与的", admin_ids: "我负责的", creator_id: "我创建的" };

const makeRoleCondition = (field: string, userId: string): FilterCondition => ({
  type: "And",
  conditions: [{ field, operator: "EQ", value: [userId] }],
});

/** Selects which tasks a list or tree shows: all tasks, the user's own tasks, or the results of a saved filter. */
export function TaskFilterChooser({ onFilterSelected }: Props) {
  const dispatch = useDispatch();
  const userId = useSelector(getCurrentUserId);
  const [getFilters] = useState(makeGetFilters);
  const saved = useSelector((state) => getFilters(state, "Standalone"));
  useLoadMissing(!saved, () => dispatch(loadAllFilters()));

  const [chosenId, setChosenId] = useState(ALL);
  const options = [
    { value: ALL, title: "全部" },
    ...Object.entries(ownRoles).map(([value, title]) => ({ value, title })),
    ...(saved ?? []).map(({ id, name }) => ({ value: id, title: name ?? "" })),
  ];
  // A saved filter can be changed or deleted while it is selected.
  const shownId = options.some(({ value }) => value === chosenId) ? chosenId : ALL;
  const conditions = saved?.find(({ id }) => id === shownId)?.conditions;
  const select = useEffectEvent(() =>
    onFilterSelected(shownId in ownRoles ? makeRoleCondition(shownId, userId) : conditions),
  );
  useEffect(() => select(), [shownId, conditions]);
  return (
    <View style={styles.bar}>
      <FilterPopover
        filterOptions={options}
        filterValue={shownId}
        handleFilter={setChosenId}
        icon={<IconFont name="lower" size={12} color={ElementColors.taskNote} />}
        iconShowAtRight
        triggerStyle={styles.trigger}
      />
    </View>
  );
}

const styles = StyleSheet.create({
  bar: {
    height: 36,
    paddingHorizontal: 16,
    flexDirection: "row",
    alignItems: "center",
    backgroundColor: Colors.surface,
  },
  trigger: { maxWidth: "100%", paddingHorizontal: 0, backgroundColor: "transparent" },
});
