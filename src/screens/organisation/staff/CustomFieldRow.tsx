import { useRef, useState } from "react";
import { Platform, StyleSheet, View } from "react-native";

import { debounce } from "@/common/debounce";
import { Type } from "@/constants/theme";
import { alert } from "@/navigation/alert";
import { askFor } from "@/navigation/askFor";
import { showOperateResult } from "@/navigation/helpers";
import { Text } from "@/platform/text";
import type { DataField } from "@/records/definitions";
import { useGuardedPress } from "@/ui/kit/buttons/useGuardedPress";
import { getRuleProps } from "@/ui/kit/forms/dataFields";
import { NumberInput } from "@/ui/kit/forms/NumberInput";
import { ItemType } from "@/ui/kit/rows/SettingListItem";

import { ValueRow } from "../ValueRow";
import { truncateDecimals, getTextError } from "./staffFields";

type Value = string | number | undefined;

interface Props {
  field: DataField;
  value: Value;
  /** Sends the new value; undefined removes the value. Resolves to false if the service refuses the change. */
  onChange: (value: Value) => Promise<boolean>;
  disabled: boolean;
}

/** A row for a staff field that only this company has. Files and dates have no row. */
export function CustomFieldRow(props: Props) {
  const [failureCount, setFailureCount] = useState(0);
  const { field, onChange } = props;
  const save = async (value: Value) => {
    const isSaved = await onChange(value);
    if (!isSaved) {
      alert("修改失败, 请稍后再试!");
      setFailureCount((count) => count + 1);
    }
    return isSaved;
  };
  if (field.form_type === "Number") return <NumberRow key={failureCount} {...props} onChange={save} />;
  return ["Text", "LongText", "Select"].includes(field.form_type) ? (
    <EditorRow {...props} onChange={save} />
  ) : null;
}

function EditorRow({ field, value, onChange, disabled }: Props) {
  const { name, form_type, props } = field;
  const change = async (next: Value) => {
    const isSaved = await onChange(next);
    if (isSaved) void showOperateResult(true, "修改成功");
    return isSaved;
  };
  const edit = useGuardedPress(
    () =>
      form_type === "Select"
        ? askFor(
            "SelectFieldScreen",
            {
              title: name,
              selectList: (props?.options ?? []).map((option) => ({
                key: option.value,
                value: option.label || String(option.value),
              })),
              currentKey: value,
            },
            ({ key }) => change(key),
          )
        : askFor(
            "TextFieldScreen",
            {
              title: name,
              value: value === undefined ? undefined : String(value),
              maxLength: getRuleProps(field.value_rules).maxLength,
              check: (text) => getTextError(field, text),
              validatesOnSave: true,
              numberOfLines: form_type === "LongText" ? 4 : undefined,
            },
            (text) => change(text.trim()),
          ),
    300,
  );
  return <ValueRow label={name} itemValue={value} itemAction={disabled ? undefined : edit} />;
}

const SEND_DELAY_MS = 300;

/** Sends the number while the field is still focused, because the screen can close before the field loses focus. */
function NumberRow({ field, value, onChange, disabled }: Props) {
  const { name, value_rules, props } = field;
  const { min, max } = getRuleProps(value_rules);
  const [start] = useState(value ? String(value) : "");
  const lastSent = useRef(start ? Number(start) : undefined);
  const [runDebounced] = useState(() => debounce((run: () => void) => run(), SEND_DELAY_MS));

  const send = (text: string) => {
    const number = text ? Number(text) : undefined;
    // A number below the minimum may be incomplete: 25 begins with a 2.
    if (Number.isNaN(number) || (number && min && number < min) || number === lastSent.current) return;
    lastSent.current = number;
    void onChange(number);
  };
  const edit = (text: string) => {
    runDebounced(() => send(text));
    if (!text) send(text);
  };

  return (
    <ValueRow
      label={name}
      itemType={ItemType.Element}
      itemValue={
        <View style={styles.number}>
          <NumberInput
            aria-label={name}
            value={start}
            onEdit={edit}
            // Phones show the number keyboard for this field, which has no minus key.
            minusAllowed={Platform.OS === "web"}
            precision={props?.precision || undefined}
            cut={(text) => truncateDecimals(text, props?.precision)}
            minValue={min || undefined}
            maxValue={max || undefined}
            // Twelve digits, the most that the numbers of cards and contracts have.
            limit={999999999999}
            disabled={disabled}
          />
          {!!props?.unit && <Text style={styles.unit}>{props.unit}</Text>}
        </View>
      }
    />
  );
}

const styles = StyleSheet.create({
  number: { flexDirection: "row", alignItems: "center" },
  unit: Type.note,
});
