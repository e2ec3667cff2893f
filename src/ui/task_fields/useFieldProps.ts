import { useMemo } from "react";

import type { DataField } from "@/records/definitions";
import { getPlaceholder, getRuleProps } from "@/ui/kit/forms/dataFields";

import { useFieldError, type TaskValues } from "./taskValues";

/** Returns the limits of a field, and the properties with which a form shows it. */
export function useFieldProps(values: TaskValues, field: DataField, verb: "填写" | "选择") {
  const limits = useMemo(() => getRuleProps(field.value_rules), [field]);
  const errorText = useFieldError(values, field.id);
  return {
    limits,
    formProps: {
      id: field.id,
      label: field.name,
      optional: !limits.required,
      errorText,
      placeholder: getPlaceholder(field.name, verb, limits.required),
    },
  };
}
