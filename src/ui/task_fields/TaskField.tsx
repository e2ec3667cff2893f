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
  /** The parent of a new task. Its people are offered as participants. */
  parentId?: Id;
  /** Whether this is one of the stacked fields of a form. If not, it is a row of a detail page. */
  vertical?: boolean;
  /** Whether a text field of a form has the focus from the start. */
  autoFocus?: boolean;
  disabled?: boolean;
  /** Whether the field is a read-only row with little spacing. */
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

const getEditor = ({ id, form_type }: DataField) => editorsById[id] ?? fieldEditorsByFormType[form_type];

/** Whether phones can edit this kind of field. */
export const hasEditor = (field: DataField) => !!getEditor(field);

/** Renders one field of a task according to its definition. Renders nothing for the kinds that phones cannot edit. */
export const TaskField = memo(function TaskField(props: TaskFieldProps) {
  const Editor = getEditor(props.field);
  return Editor ? <Editor {...props} /> : null;
});
