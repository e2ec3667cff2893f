import { useState } from "react";

import type { ScreenProps } from "@/navigation/nav";
import { useBackOverride } from "@/navigation/useBackOverride";
import { useSelector } from "@/store/hooks";
import { getCurrentUser } from "@/store/users/selectors";
import { Page } from "@/ui/kit/pages/Page";

import { NoticeStep } from "./NoticeStep";
import { ReasonStep } from "./ReasonStep";
import { VerificationStep } from "./VerificationStep";
import { useCountdown } from "../sign_in/useCountdown";

const steps = ["notice", "reason", "verification"] as const;

/** Closes the account permanently, in three steps. Going back a step keeps what the user has entered. */
export default function UserCancel({ componentId }: ScreenProps) {
  const user = useSelector(getCurrentUser);
  const [stepIndex, setStepIndex] = useState(0);
  const [agreed, setAgreed] = useState(false);
  const [reason, setReason] = useState({ title: "", description: "" });
  const [verifyCode, setVerifyCode] = useState("");
  const countdown = useCountdown(59);

  useBackOverride(componentId, stepIndex > 0 && (() => setStepIndex(stepIndex - 1)));

  if (!user) return null;
  const step = steps[stepIndex];
  const showNextStep = () => setStepIndex(stepIndex + 1);
  return (
    <Page>
      {step === "notice" && (
        <NoticeStep componentId={componentId} agreed={agreed} setAgreed={setAgreed} onNext={showNextStep} />
      )}
      {step === "reason" && <ReasonStep reason={reason} setReason={setReason} onNext={showNextStep} />}
      {step === "verification" && (
        <VerificationStep
          componentId={componentId}
          phone={user.phone}
          reason={reason}
          verifyCode={verifyCode}
          setVerifyCode={setVerifyCode}
          countdown={countdown}
        />
      )}
    </Page>
  );
}
