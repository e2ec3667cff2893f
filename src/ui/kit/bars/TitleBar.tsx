import { memo, type ReactNode } from "react";

import { TopBar } from "@/constants/general";

import { BarTitle } from "./BarTitle";
import { NavBarLayout } from "./NavBarLayout";

interface Props {
  title?: ReactNode;
  leftButtons?: ReactNode;
  rightButtons?: ReactNode;
}

export const TitleBar = memo(function TitleBar({ title, leftButtons, rightButtons }: Props) {
  return (
    <NavBarLayout
      leftButtons={leftButtons}
      titles={<BarTitle>{title}</BarTitle>}
      rightButtons={rightButtons}
    />
  );
});

/**
 * Returns the width of a title between the buttons on both sides of the bar.
 *
 * @public
 */
export const getTopBarTitleMaxWidth = (screenWidth: number) =>
  0.5 * (screenWidth - 2 * TopBar.PaddingHorizontal);
