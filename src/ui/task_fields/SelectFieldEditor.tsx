import { Fragment, useMemo } from "react";
import { ScrollView, StyleSheet, View } from "react-native";

import { Colors, ElementColors } from "@/constants/theme";
import { askFor } from "@/navigation/askFor";
import { Text } from "@/platform/text";
import type { FieldOption } from "@/records/definitions";
import { useGuardedPress } from "@/ui/kit/buttons/useGuardedPress";
import { OptionSetting } from "@/ui/kit/forms/OptionSetting";
import { ItemType } from "@/ui/kit/rows/SettingListItem";

import { FieldRow } from "./FieldRow";
import { OptionMark, type OptionMarks } from "./OptionMark";
import { getLeafOptions, toValues } from "./options";
import type { TaskFieldProps } from "./TaskField";
import { useFieldValue } from "./taskValues";
import { useFieldProps } from "./useFieldProps";

interface Props extends TaskFieldProps {
  /** The options to choose from. Defaults to the options of the field. */
  options?: FieldOption[];
  /** Whether the value can be changed but not cleared. */
  forceRequired?: boolean;
  iconFontType?: OptionMarks["iconFontType"];
}

const none: FieldOption[] = [];

export function SelectFieldEditor({
  field,
  values,
  vertical,
  disabled,
  options = field.props.options ?? none,
  forceRequired = false,
  iconFontType,
}: Props) {
  const value = useFieldValue(values, field);
  const { limits, formProps } = useFieldProps(values, field, "选择");
  const multiple = field.form_type === "MultiSelect";
  const marks: OptionMarks = {
    icon: field.id === "priority" ? "youxianji" : undefined,
    iconFontType,
    colorful: field.props.colorful,
  };
  const chosen = useMemo(() => {
    const choices = getLeafOptions(options);
    return toValues(value).flatMap((one) => choices.find((option) => option.value === one) ?? []);
  }, [options, value]);

  const choose = useGuardedPress(async () => {
    // A task always has a status.
    const required = forceRequired || limits.required || field.form_type === "Status";
    const picked = await askFor("FieldOptions", {
      title: field.name,
      value: toValues(value),
      options,
      multiple,
      required,
      ...marks,
    });
    if (picked) void values.change(field, multiple ? picked : picked[0]);
  });
  const optionAction = disabled ? undefined : choose;

  const labelStyle = [styles.label, vertical && styles.filled];
  const content = chosen.map((option, i) => (
    <Fragment key={option.value}>
      {i > 0 && <Text style={labelStyle}>、</Text>}
      <View style={styles.option}>
        <OptionMark option={option} {...marks} />
        <Text numberOfLines={1} style={labelStyle}>
          {option.label}
        </Text>
      </View>
    </Fragment>
  ));
  const valueElement = multiple ? (
    <ScrollView
      horizontal
      // Otherwise, Android swipes the page of the task.
      nestedScrollEnabled
      keyboardShouldPersistTaps="always"
      showsHorizontalScrollIndicator={false}
      style={styles.line}
    >
      {content}
    </ScrollView>
  ) : (
    <>{content}</>
  );
  return vertical ? (
    <OptionSetting
      {...formProps}
      {...(chosen.length ? { optionTypes: "node", value: { value: valueElement } } : { value: {} })}
      disabled={disabled}
      optionAction={optionAction}
    />
  ) : (
    <FieldRow
      label={field.name}
      itemType={ItemType.Element}
      itemValue={valueElement}
      itemAction={optionAction}
    />
  );
}

const styles = StyleSheet.create({
  line: { flexGrow: 0 },
  option: { flexShrink: 1, flexDirection: "row", alignItems: "center", gap: 6 },
  label: { flexShrink: 1, fontSize: 16, color: ElementColors.taskNote },
  // In a form, only placeholders are pale.
  filled: { color: Colors.text },
});
