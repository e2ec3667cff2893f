import { CircleButton, type CircleButtonProps } from "@/ui/kit/CircleButton";
import { IconFont, type GlyphName } from "@/ui/kit/IconFont";

interface Props extends CircleButtonProps {
  iconName: GlyphName;
  iconSize: number;
  iconColor?: string;
}

export function IconButton({ iconName, iconSize, iconColor, ...button }: Props) {
  return (
    <CircleButton {...button}>
      <IconFont name={iconName} size={iconSize} color={iconColor} />
    </CircleButton>
  );
}
