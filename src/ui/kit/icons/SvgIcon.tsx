import { memo } from "react";
import { SvgXml } from "react-native-svg";

interface Props {
  /** The text of an SVG document; it is stretched to the box. */
  xml: string;
  size?: number;
  width?: number;
  height?: number;
}

export const SvgIcon = memo(function SvgIcon({ xml, size, width, height }: Props) {
  return <SvgXml xml={xml} width={width || size} height={height || size} preserveAspectRatio="none" />;
});
