import { Colors, ElementColors } from "@/constants/theme";
import { IconFont } from "@/ui/kit/icons/IconFont";

interface Props {
  selected: boolean;
  disabled?: boolean;
  size?: number;
  defaultColor?: string;
  selectedColor?: string;
}

/** Shows whether a row is selected. The row itself handles presses. */
export function RadioIcon({
  selected,
  disabled = false,
  size = 20,
  defaultColor = ElementColors.emptyRing,
  selectedColor = Colors.primary,
}: Props) {
  if (!selected) return <IconFont name="radiobox0" size={size} color={defaultColor} />;
  return <IconFont name="radiobox1" size={size} color={disabled ? ElementColors.emptyRing : selectedColor} />;
}
