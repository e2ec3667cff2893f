import type { ReactNode } from "react";
import type { StyleProp, TextStyle } from "react-native";

import { goToAssignScreen } from "@/navigation/helpers";
import { Text } from "@/platform/text";
import { useGuardedPress } from "@/ui/kit/buttons/useGuardedPress";

import { getPictureAddress } from "./pictureAddress";

interface Props {
  source: string;
  textStyle: StyleProp<TextStyle>;
  /** A description of the picture. */
  children: ReactNode;
}

/** A link to a picture, because a table cell has no room for the picture itself. */
export function MessageTableImage({ source, textStyle, children }: Props) {
  const open = useGuardedPress(() =>
    goToAssignScreen("TableImage", { imageSource: getPictureAddress(source) }),
  );
  return (
    <Text accessibilityRole="link" style={textStyle} onPress={open}>
      {children}
    </Text>
  );
}
