import { UnitLabelButton } from "@/ui/kit/forms/UnitLabelButton";

import { NumberFieldEditor } from "./NumberFieldEditor";
import type { TaskFieldProps } from "./TaskField";
import { useTaskValue } from "./taskValues";

/** The goal of a task, or what has been reached of it; both count in the same unit, which the goal sets. */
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
