import { askFor } from "@/navigation/askFor";
import { useGuardedPress } from "@/ui/kit/buttons/useGuardedPress";
import { TextSetting } from "@/ui/kit/forms/TextSetting";
import { isLongText, FullTextRow } from "@/ui/kit/rows/FullTextRow";

import { checkField } from "./checkField";
import { FieldRow } from "./FieldRow";
import type { TaskFieldProps } from "./TaskField";
import { useFieldValue } from "./taskValues";
import { useFieldProps } from "./useFieldProps";

const LINES = 4;

export function TextFieldEditor({ field, values, vertical, autoFocus, disabled }: TaskFieldProps) {
  const text = (useFieldValue(values, field) as string | null | undefined) ?? "";
  const { limits, formProps } = useFieldProps(values, field, "填写");
  const { maxLength } = limits;
  const isLong = field.form_type === "LongText";

  const edit = useGuardedPress(() =>
    askFor(
      "EditItemScreen",
      {
        title: field.name,
        value: text,
        maxLength,
        numberOfLines: isLong ? LINES : 1,
        check: (next: string) => checkField(field, next) ?? "",
      },
      // The editor stays open with the text until the service has accepted it.
      async (next) => (await values.change(field, next)) !== false,
    ),
  );

  if (vertical)
    return (
      <TextSetting
        {...formProps}
        autoFocus={autoFocus}
        value={text}
        maxLength={maxLength}
        multiline={isLong}
        disabled={disabled}
        onChange={(_, next) => void values.change(field, next)}
      />
    );
  if (disabled && isLongText(text)) return <FullTextRow label={field.name} text={text} />;
  return <FieldRow label={field.name} itemValue={text} itemAction={disabled ? undefined : edit} />;
}
