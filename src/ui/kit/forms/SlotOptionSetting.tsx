import { memo, type ReactNode } from "react";

import { FieldChoice, FieldText } from "@/ui/kit/forms/FieldChoice";
import { SettingFieldBase, type SettingFieldProps } from "@/ui/kit/forms/SettingFieldBase";

interface Props extends SettingFieldProps {
  value?: { value?: string | null };
  optionAction?: () => void;
  placeholder?: string;
  /** The alignment of the text. */
  position?: "left" | "right";
  /** Controls before the text. */
  renderLeft?: ReactNode;
  /** Controls after the text, which replace the chevron. */
  renderRight?: ReactNode;
}

/** A field that opens a choice when pressed, with space for other controls beside the value. */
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
        {/* An empty text would take space from the controls. */}
        {!!(value?.value || placeholder) && (
          <FieldText text={value?.value} placeholder={placeholder} style={{ textAlign: position }} />
        )}
      </FieldChoice>
    </SettingFieldBase>
  );
});
