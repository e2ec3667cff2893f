import { memo, type ReactNode } from "react";
import { BarTitle } from "@/ui/kit/BarTitle";
import { NavBarLayout } from "@/ui/kit/NavBarLayout";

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
