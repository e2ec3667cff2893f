import type { ReactNode } from "react";
import type { StyleProp, TextStyle, ViewStyle } from "react-native";

import { BackButton } from "./BackButton";
import { BarTitle } from "./BarTitle";
import { NavBarLayout } from "./NavBarLayout";

interface Props {
  title?: string;
  backIconColor?: string;
  titleStyle?: StyleProp<TextStyle>;
  containerStyle?: StyleProp<ViewStyle>;
  rightButton?: ReactNode;
}

/** The top bar of a screen that opened as a modal; its back arrow closes the modal. */
export function ModalTitleBar({
  title = "标题",
  backIconColor,
  titleStyle,
  containerStyle,
  rightButton,
}: Props) {
  return (
    <NavBarLayout
      style={{ containerStyle: [{ backgroundColor: "transparent", paddingLeft: 11.5 }, containerStyle] }}
      leftButtons={<BackButton iconColor={backIconColor} />}
      titles={<BarTitle style={titleStyle}>{title}</BarTitle>}
      rightButtons={rightButton}
    />
  );
}
