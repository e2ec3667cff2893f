import { useContext, type ReactNode } from "react";

import { leave } from "@/navigation/nav";
import { ScreenId, useLeaveQuestion, type LeaveQuestion } from "@/navigation/useLeaveQuestion";
import { KeyboardLayout } from "@/platform/keyboardLayout";
import { AppStatusBar } from "@/ui/kit/bars/AppStatusBar";
import { BackButton } from "@/ui/kit/bars/BackButton";
import { TitleBar } from "@/ui/kit/bars/TitleBar";

import { ScreenContainer } from "./ScreenContainer";

interface Props {
  title?: ReactNode;
  /** In place of the arrow, such as "取消". */
  backText?: string;
  /** At the right end of the bar. */
  right?: ReactNode;
  /** Stays under the content, above the keyboard. */
  foot?: ReactNode;
  /** Asked on every way out, as long as there is one. */
  leaveQuestion?: LeaveQuestion | false;
  children: ReactNode;
}

/** An ordinary screen. Its way back pops or closes it, whichever is right. */
export function Page({ title, backText, right, foot, leaveQuestion, children }: Props) {
  const screenId = useContext(ScreenId);
  useLeaveQuestion(leaveQuestion);
  return (
    <ScreenContainer>
      <AppStatusBar />
      <TitleBar
        title={title}
        leftButtons={
          <BackButton needIcon={!backText} backText={backText} backAction={() => leave(screenId)} />
        }
        rightButtons={right}
      />
      {foot ? (
        <KeyboardLayout>
          {children}
          {foot}
        </KeyboardLayout>
      ) : (
        children
      )}
    </ScreenContainer>
  );
}
