import { Text } from "@/platform/text";
import type { DataField } from "@/records/definitions";

import { useFieldValue, type TaskValues } from "./taskValues";

export interface TaskFieldProps {
  field: DataField;
  values: TaskValues;
  vertical?: boolean;
  disabled?: boolean;
}

export function TaskField({ field, values }: TaskFieldProps) {
  const value = useFieldValue(values, field);
  return (
    <Text>
      {field.name}：{String(value ?? "")}
    </Text>
  );
}
