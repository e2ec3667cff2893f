import { UnitLabelButton } from "@/ui/kit/forms/UnitLabelButton";

import { NumberFieldEditor } from "./NumberFieldEditor";
import type { TaskFieldProps } from "./TaskField";
import { useTaskValue } from "./taskValues";

/** Edits the goal of a task, or its current value. Both have the same unit, which is set in the field of the goal. */
export function GoalFieldEditor(props: TaskFieldProps) {
  const { field, values, disabled } = props;
  const unit = useTaskValue(values, (task) => task?.props?.goal_unit as string | undefined);
  return (
    <NumberFieldEditor
      {...props}
      unit={
        (!disabled || !!unit) && (
          <UnitLabelButton
            type="GoalUnit"
            unit={unit}
            modifyUnit={values.changeGoalUnit}
            disabled={disabled || field.id === "goal_value"}
            showArrowIcon
          />
        )
      }
    />
  );
}
