import { memo, type ReactNode } from "react";

import { FieldChoice, FieldText } from "@/ui/kit/forms/FieldChoice";
import { SettingFieldBase, type SettingFieldProps } from "@/ui/kit/forms/SettingFieldBase";

interface Props extends SettingFieldProps {
  value?: { value?: string | null };
  optionAction?: () => void;
  placeholder?: string;
  /** Controls that replace the text. */
  renderLeft?: ReactNode;
  /** Controls at the right end, which replace the chevron. */
  renderRight?: ReactNode;
}

/** A field that opens a choice when pressed, or holds other controls. */
export const SlotOptionSetting = memo(function SlotOptionSetting({
  value,
  optionAction,
  placeholder,
  renderLeft,
  renderRight,
  ...field
}: Props) {
  const end = renderRight ?? (field.disabled ? null : undefined);
  return (
    <SettingFieldBase role={renderLeft ? undefined : "button"} onPress={optionAction} {...field}>
      <FieldChoice icon={end}>
        {renderLeft ?? <FieldText text={value?.value} placeholder={placeholder} />}
      </FieldChoice>
    </SettingFieldBase>
  );
});
