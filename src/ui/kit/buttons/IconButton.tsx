import { IconFont, type GlyphName } from "@/ui/kit/icons/IconFont";

import { CircleButton, type CircleButtonProps } from "./CircleButton";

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
