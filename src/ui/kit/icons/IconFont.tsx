import { StyleSheet } from "react-native";

import { Text, type TextProps } from "@/platform/text";

import glyphs from "@assets/fonts/iconfont.json";

export type GlyphName = keyof typeof glyphs;

export interface IconFontProps extends Omit<TextProps, "children"> {
  name: GlyphName;
  size?: number;
  color?: string;
}

/** An icon of the app's icon font. A size or color in `style` overrides `size` and `color`. */
export function IconFont({ name, size, color, style, ...text }: IconFontProps) {
  return (
    <Text
      aria-hidden={!text.onPress}
      selectable={false}
      style={[{ fontSize: size, color }, style, styles.font]}
      {...text}
    >
      {String.fromCodePoint(glyphs[name])}
    </Text>
  );
}

const styles = StyleSheet.create({
  font: { fontFamily: "iconfont", fontWeight: "normal", fontStyle: "normal" },
});
