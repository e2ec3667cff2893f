import { StyleSheet, View } from "react-native";

import { Colors, Marks, Type } from "@/constants/theme";
import { askFor } from "@/navigation/askFor";
import { Text } from "@/platform/text";
import { useGuardedPress } from "@/ui/kit/buttons/useGuardedPress";
import { TextSetting } from "@/ui/kit/forms/TextSetting";

import { checkField } from "./checkField";
import { FieldRow } from "./FieldRow";
import type { TaskFieldProps } from "./TaskField";
import { useFieldValue } from "./taskValues";
import { useFieldProps } from "./useFieldProps";

const LINES = 4;
/** What surely fits beside the label. */
const SHORT = 10;

export function TextFieldEditor({ field, values, vertical, disabled }: TaskFieldProps) {
  const text = (useFieldValue(values, field) as string | null | undefined) ?? "";
  const { limits, stacked } = useFieldProps(values, field, "填写");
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
      // What has been written stays in the editor until the service has it.
      async (next) => (await values.change(field, next)) !== false,
    ),
  );

  if (vertical)
    return (
      <TextSetting
        {...stacked}
        value={text}
        maxLength={maxLength}
        multiline={isLong}
        disabled={disabled}
        onChange={(_, next) => void values.change(field, next)}
      />
    );
  if (disabled && text.length > (isLong ? 0 : SHORT))
    return (
      // Without the editor there is no other place to read it.
      <View style={styles.whole}>
        <Text style={Type.row}>{field.name}</Text>
        <Text selectable style={styles.text}>
          {text}
        </Text>
      </View>
    );
  return <FieldRow label={field.name} itemValue={text} itemAction={disabled ? undefined : edit} />;
}

const styles = StyleSheet.create({
  whole: {
    paddingVertical: 12,
    paddingRight: 14,
    gap: 6,
    borderBottomWidth: StyleSheet.hairlineWidth,
    borderBottomColor: Marks.rowLine,
  },
  text: { ...Type.body, lineHeight: 22, color: Colors.textWeak },
});
