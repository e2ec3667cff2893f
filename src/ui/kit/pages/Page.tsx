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
  /** Set to false to leave the whole page to the content. */
  hasBar?: boolean;
  /** A text that replaces the back arrow, such as "取消". */
  backText?: string;
  /** Shown at the right end of the title bar. */
  right?: ReactNode;
  /**
   * Shown below the content, and above the keyboard. If it may come later, pass null until then, so that the content
   * stays mounted.
   */
  foot?: ReactNode;
  /** The question to ask before the user leaves the page, or false if there is nothing to lose. */
  leaveQuestion?: LeaveQuestion | false;
  children: ReactNode;
}

/** A normal screen with a title bar. Its back button pops the screen or closes its modal, whichever applies. */
export function Page({ title, hasBar = true, backText, right, foot, leaveQuestion, children }: Props) {
  const screenId = useContext(ScreenId);
  useLeaveQuestion(leaveQuestion);
  return (
    <ScreenContainer>
      <AppStatusBar />
      {hasBar && (
        <TitleBar
          title={title}
          leftButtons={
            <BackButton needIcon={!backText} backText={backText} backAction={() => leave(screenId)} />
          }
          rightButtons={right}
        />
      )}
      {foot === undefined ? (
        children
      ) : (
        <KeyboardLayout>
          {children}
          {foot}
        </KeyboardLayout>
      )}
    </ScreenContainer>
  );
}
