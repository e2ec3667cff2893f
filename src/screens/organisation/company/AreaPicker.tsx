import type { Area } from "@/common/areas";
import { askFor } from "@/navigation/askFor";
import { transparentModalOptions } from "@/navigation/helpers";
import { useGuardedPress } from "@/ui/kit/buttons/useGuardedPress";
import { OptionSetting } from "@/ui/kit/forms/OptionSetting";

import { ValueRow } from "../ValueRow";

interface Props {
  /** The areas from the province down. */
  value: readonly Area[];
  onChange: (value: Area[]) => void;
  title?: string;
  placeholder?: string;
  /** Shows a row for a list instead of a field for a form. */
  singleCol?: boolean;
}

/** Lets the user choose the area where a company is. */
export function AreaPicker({
  value,
  onChange,
  title = "公司地址",
  placeholder = "请选择公司所在地区",
  singleCol = false,
}: Props) {
  const names = value.map(({ name }) => name).join("/");
  const choose = useGuardedPress(async () => {
    const area = await askFor("SelectArea", { code: value.at(-1)?.code }, undefined, transparentModalOptions);
    if (area) onChange(area);
  });
  if (singleCol) return <ValueRow label={title} itemValue={names || placeholder} itemAction={choose} />;
  return (
    <OptionSetting
      label={title}
      optional
      value={{ value: names }}
      placeholder={placeholder}
      optionAction={choose}
    />
  );
}
