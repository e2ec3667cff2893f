import { memo } from "react";
import { SvgXml } from "react-native-svg";

interface Props {
  /** The text of an SVG document, which is stretched to the given size. */
  xml: string;
  size?: number;
  width?: number;
  height?: number;
}

export const SvgIcon = memo(function SvgIcon({ xml, size, width, height }: Props) {
  return <SvgXml xml={xml} width={width || size} height={height || size} preserveAspectRatio="none" />;
});
