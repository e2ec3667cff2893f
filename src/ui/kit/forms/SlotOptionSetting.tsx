import { memo, type ReactNode } from "react";

import { FieldChoice, FieldText } from "@/ui/kit/forms/FieldChoice";
import { SettingFieldBase, type SettingFieldProps } from "@/ui/kit/forms/SettingFieldBase";

interface Props extends SettingFieldProps {
  value?: { value?: string | null };
  optionAction?: () => void;
  placeholder?: string;
  /** At which end of its block the text stands. */
  position?: "left" | "right";
  /** Controls before the text. */
  renderLeft?: ReactNode;
  /** Controls after the text, in place of the chevron. */
  renderRight?: ReactNode;
}

/** A field whose press opens a choice, with room for other controls beside the value. */
export const SlotOptionSetting = memo(function SlotOptionSetting({
  value,
  optionAction,
  placeholder,
  position = "left",
  renderLeft,
  renderRight,
  ...field
}: Props) {
  const end = renderRight ?? (field.disabled ? null : undefined);
  return (
    <SettingFieldBase role={renderLeft ? undefined : "button"} onPress={optionAction} {...field}>
      <FieldChoice icon={end}>
        {renderLeft}
        <FieldText text={value?.value} placeholder={placeholder} style={{ textAlign: position }} />
      </FieldChoice>
    </SettingFieldBase>
  );
});
