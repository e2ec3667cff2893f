import { memo, type ReactNode } from "react";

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
