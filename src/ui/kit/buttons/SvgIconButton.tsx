import { SvgIcon } from "@/ui/kit/icons/SvgIcon";

import { CircleButton, type CircleButtonProps } from "./CircleButton";

interface Props extends CircleButtonProps {
  /** The text of an SVG document. */
  xml: string;
  size: number;
}

export function SvgIconButton({ xml, size, ...button }: Props) {
  return (
    <CircleButton {...button}>
      <SvgIcon xml={xml} size={size} />
    </CircleButton>
  );
}
