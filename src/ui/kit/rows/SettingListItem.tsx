import type { ReactElement, ReactNode } from "react";
import { Pressable, StyleSheet, View, type StyleProp, type TextStyle, type ViewStyle } from "react-native";

import { Colors, ElementColors, Type } from "@/constants/theme";
import { CachedImage, type CachedImageProps } from "@/platform/image";
import { Text } from "@/platform/text";
import { IconFont } from "@/ui/kit/icons/IconFont";
import { imageSource } from "@/ui/kit/icons/imageSource";

export const ItemType = { Text: "text", Element: "element", Image: "image" } as const;

export type ItemContent =
  | { itemType?: typeof ItemType.Text; itemValue?: string | number | null }
  | { itemType: typeof ItemType.Element; itemValue?: ReactElement | null }
  /** The URL of an image. */
  | { itemType: typeof ItemType.Image; itemValue?: string | null };

type Props = ItemContent & {
  label: string;
  labelDecoration?: ReactNode;
  /** The alignment of the value in its half of the row. */
  valueLayout?: keyof typeof layouts;
  /** Whether the value takes all the space that the label leaves. */
  wideValue?: boolean;
  /** Called when the row is pressed. When omitted, the row has no chevron. */
  itemAction?: () => void;
  containerStyle?: StyleProp<ViewStyle>;
  itemContentStyle?: StyleProp<ViewStyle>;
  labelStyle?: StyleProp<TextStyle>;
  textConStyle?: StyleProp<ViewStyle>;
  textItemStyle?: StyleProp<TextStyle>;
  imageItemStyle?: CachedImageProps["style"];
};

export const layouts = { left: "flex-start", center: "center", right: "flex-end" } as const;

/** A one-line row of a settings or profile screen. */
export function SettingListItem(props: Props) {
  const { label, labelDecoration, valueLayout = "right", wideValue, itemAction } = props;
  const content = (
    <View style={[styles.content, !itemAction && styles.withoutChevron, props.itemContentStyle]}>
      <View style={[styles.half, wideValue && styles.narrow]}>
        {labelDecoration}
        <Text style={[styles.label, props.labelStyle]}>{label}</Text>
      </View>
      <View style={[styles.half, { justifyContent: layouts[valueLayout] }]}>
        <ItemValue {...props} />
      </View>
      {itemAction && <IconFont name="choice" size={20} color={Colors.icon} style={styles.chevron} />}
    </View>
  );
  // A plain `View`, because a disabled `Pressable` would also disable a control that is shown as the value.
  if (!itemAction) return <View style={props.containerStyle}>{content}</View>;
  return (
    <Pressable
      accessibilityRole="button"
      onPress={itemAction}
      style={({ pressed }) => [pressed && styles.pressed, props.containerStyle]}
    >
      {content}
    </Pressable>
  );
}

export function ItemValue({
  itemType = ItemType.Text,
  itemValue,
  wideValue,
  textConStyle,
  textItemStyle,
  imageItemStyle,
}: Props) {
  if (itemValue == null || itemValue === "") return null;
  if (itemType === ItemType.Element) return itemValue;
  if (itemType === ItemType.Image)
    return <CachedImage source={imageSource(String(itemValue))} style={[styles.image, imageItemStyle]} />;
  return (
    <View style={[styles.textBox, wideValue && styles.wide, textConStyle]}>
      <Text numberOfLines={1} ellipsizeMode="tail" style={[styles.text, textItemStyle]}>
        {itemValue}
      </Text>
    </View>
  );
}

const styles = StyleSheet.create({
  pressed: { backgroundColor: Colors.pressed },
  content: {
    height: 48,
    paddingRight: 30,
    flexDirection: "row",
    alignItems: "center",
    borderBottomWidth: StyleSheet.hairlineWidth,
    borderBottomColor: ElementColors.rowLine,
  },
  withoutChevron: { paddingRight: 14 },
  half: { flex: 1, flexDirection: "row", alignItems: "center" },
  narrow: { flex: 0, flexBasis: "auto", maxWidth: "60%", marginRight: 16 },
  label: { ...Type.row, flexShrink: 1 },
  textBox: { maxWidth: "70%" },
  wide: { maxWidth: "100%" },
  text: { fontSize: 15, color: Colors.hint },
  image: { width: 45, height: 45 },
  chevron: { position: "absolute", right: 6 },
});
