import { useRef, useState } from "react";
import { Pressable, StyleSheet, View } from "react-native";

import { cancelUser, verifyUser } from "@/actions/session/account";
import { createFeedback } from "@/actions/session/feedback";
import { getVerifyCode } from "@/actions/session/signIn";
import { isValidVerifyCode } from "@/common/validators";
import { SMSType } from "@/constants/general";
import { Colors, Type } from "@/constants/theme";
import { alert } from "@/navigation/alert";
import { popTopScreen } from "@/navigation/helpers";
import { isOpen } from "@/navigation/nav";
import { AlertText, Text, TextInput } from "@/platform/text";
import { getMyEnterprises } from "@/store/enterprise/selectors";
import { useDispatch, useSelector } from "@/store/hooks";
import { PrimaryButton } from "@/ui/kit/buttons/PrimaryButton";

import type { Reason } from "./ReasonStep";
import { StepLayout } from "./StepLayout";
import { useDebouncedPress } from "./useDebouncedPress";
import { getErrorMessage, type ErrorTexts } from "../sign_in/getErrorMessage";
import type { useCountdown } from "../sign_in/useCountdown";

const errorTexts: ErrorTexts = { invalid_verify_code: "验证码不正确", default_value: "系统异常, 请稍候重试" };
const cancelErrorTexts = {
  ...errorTexts,
  invalid_final_admin:
    "你是所在企业唯一系统管理员，请确认已经将企业管理员权限移交给其他人员，移交后即可完成注销。",
};
const verifyErrorTexts = { ...errorTexts, invalid_flow_limited: "验证码错误次数超限" };

interface Props {
  componentId: string;
  phone: string;
  reason: Reason;
  verifyCode: string;
  setVerifyCode: (code: string) => void;
  /** Runs after each code that is sent. The next code can only be requested when it has ended. */
  countdown: ReturnType<typeof useCountdown>;
}

export function VerificationStep({
  componentId,
  phone,
  reason,
  verifyCode,
  setVerifyCode,
  countdown,
}: Props) {
  const dispatch = useDispatch();
  // The account is closed in all of these companies.
  const companies = useSelector(getMyEnterprises);
  const [isSending, setIsSending] = useState(false);
  /** Whether the reason has been sent as feedback, so that a retry does not send it again. */
  const isReasonSent = useRef(false);
  const [hasTyped, setHasTyped] = useState(verifyCode !== "");

  const requestCode = useDebouncedPress(async () => {
    const { error } = await dispatch(getVerifyCode(phone, SMSType.IdentityValidation));
    if (error) alert(getErrorMessage(error));
    else countdown.start();
  });

  /** Shows the button as processing until `run` has ended, whether its requests succeed or fail. */
  const runWithSpinner = async (run: () => Promise<unknown>) => {
    setIsSending(true);
    await run();
    setIsSending(false);
  };
  /** Closes the account. This also ends the session, which returns the app to the sign-in screen. */
  async function cancel() {
    if (!isReasonSent.current) {
      const { title, description } = reason;
      const feedback = { title, description: description || title, attachment_ids: [] };
      const result = await dispatch(createFeedback({ type: "Cancel", ...feedback }));
      if (result.error) return alert(errorTexts.default_value);
      isReasonSent.current = true;
    }
    const { error } = await dispatch(cancelUser(verifyCode));
    if (error) alert(getErrorMessage(error, cancelErrorTexts));
  }
  const verify = useDebouncedPress(() => {
    if (!verifyCode) return alert("请输入验证码");
    return runWithSpinner(async () => {
      const { error } = await dispatch(verifyUser(verifyCode));
      // The user has left the page in the meantime.
      if (!isOpen(componentId)) return;
      if (error) return alert(getErrorMessage(error, verifyErrorTexts));
      const names = companies.map(({ full_name }) => `“${full_name}”`).join("、");
      const warning = `注销后，账号将无法恢复使用。点击“确认”后，你将完成注销并退出${names}，请谨慎操作。`;
      alert("注销确认", warning, [
        { text: "返回", style: "cancel", onPress: () => void popTopScreen(componentId) },
        { text: "确定", onPress: () => void runWithSpinner(cancel) },
      ]);
    });
  });
  return (
    <StepLayout
      title="验证手机号"
      buttons={<PrimaryButton text="确认注销" processing={isSending} onPress={verify} />}
    >
      <Text style={styles.hint}>
        请输入发送至 {phone.slice(0, 3)}****{phone.slice(7)} 的6位验证码，有效期15分钟
      </Text>
      <View style={styles.row}>
        <TextInput
          aria-label="验证码"
          placeholder="请输入验证码"
          placeholderTextColor={Colors.inactive}
          keyboardType="number-pad"
          autoComplete="one-time-code"
          maxLength={6}
          value={verifyCode}
          onChangeText={(text) => {
            setVerifyCode(text.replace(/\D/g, ""));
            setHasTyped(true);
          }}
          style={styles.input}
        />
        {countdown.left ? (
          <Text style={styles.waiting}>{countdown.left}秒后重发</Text>
        ) : (
          <Pressable accessibilityRole="button" hitSlop={12} onPress={requestCode}>
            <Text style={styles.request}>获取验证码</Text>
          </Pressable>
        )}
      </View>
      {hasTyped && !isValidVerifyCode(verifyCode) && (
        <AlertText style={styles.error}>验证码格式错误，请重新输入</AlertText>
      )}
    </StepLayout>
  );
}

const styles = StyleSheet.create({
  hint: { ...Type.note, lineHeight: 20 },
  row: {
    height: 48,
    marginTop: 16,
    flexDirection: "row",
    alignItems: "center",
    gap: 12,
    borderBottomWidth: 1,
    borderBottomColor: Colors.line,
  },
  input: { ...Type.row, flex: 1, minWidth: 0, height: "100%", padding: 0, outlineWidth: 0 },
  request: { ...Type.note, color: Colors.primary },
  waiting: Type.note,
  error: { ...Type.small, marginTop: 6, color: Colors.danger },
});
