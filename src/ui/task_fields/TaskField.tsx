import { memo, type ComponentType } from "react";

import type { Id } from "@/records/common";
import type { DataField, DataFieldFormType } from "@/records/definitions";

import { DateFieldEditor } from "./DateFieldEditor";
import { GoalFieldEditor } from "./GoalFieldEditor";
import { NumberFieldEditor } from "./NumberFieldEditor";
import { SelectFieldEditor } from "./SelectFieldEditor";
import { StaffFieldEditor } from "./StaffFieldEditor";
import { TaskIdRow } from "./TaskIdRow";
import { TaskTypeFieldEditor } from "./TaskTypeFieldEditor";
import type { TaskValues } from "./taskValues";
import { TextFieldEditor } from "./TextFieldEditor";

export interface TaskFieldProps {
  field: DataField;
  values: TaskValues;
  /** What a new task is to stand below: its people are offered as participants. */
  parentId?: Id;
  /** One of the stacked fields of a form; otherwise a row of a detail page. */
  vertical?: boolean;
  disabled?: boolean;
  /** A row of what nobody changes, closer to its neighbours. */
  preview?: boolean;
}

type Editor = ComponentType<TaskFieldProps>;

const editorsById: Partial<Record<string, Editor>> = {
  id: TaskIdRow,
  type: TaskTypeFieldEditor,
  goal: GoalFieldEditor,
  goal_value: GoalFieldEditor,
};
const fieldEditorsByFormType: Partial<Record<DataFieldFormType, Editor>> = {
  Date: DateFieldEditor,
  Text: TextFieldEditor,
  LongText: TextFieldEditor,
  Number: NumberFieldEditor,
  Select: SelectFieldEditor,
  Status: SelectFieldEditor,
  MultiSelect: SelectFieldEditor,
  Staff: StaffFieldEditor,
};

/** One field of a task, as its definition wants it; nothing for the kinds that phones can't edit. */
export const TaskField = memo(function TaskField(props: TaskFieldProps) {
  const Editor = editorsById[props.field.id] ?? fieldEditorsByFormType[props.field.form_type];
  return Editor ? <Editor {...props} /> : null;
});
