import { useState } from "react";
import { Pressable, StyleSheet } from "react-native";

import { getVerifyCode, isSigned } from "@/actions/session/signIn";
import { isValidPhone } from "@/common/validators";
import { ViewNameToSMSType } from "@/constants/general";
import { Colors, ElementColors, Type } from "@/constants/theme";
import { alert } from "@/navigation/alert";
import { Text } from "@/platform/text";
import { useDispatch } from "@/store/hooks";
import { useGuardedPress } from "@/ui/kit/buttons/useGuardedPress";

import { getErrorMessage } from "./getErrorMessage";
import type { useCountdown } from "./useCountdown";

interface Props {
  viewName: keyof typeof ViewNameToSMSType;
  phone: string;
  /** Runs after each code that is sent. The next code can only be requested when it has ended. */
  countdown: ReturnType<typeof useCountdown>;
  onSent: () => void;
  /** Called instead of sending a code when the phone of a new user already has an account. */
  onAccountExists: () => void;
}

/** A button that requests a verification code, which the service sends to the phone. */
export function CodeButton({ viewName, phone, countdown, onSent, onAccountExists }: Props) {
  const dispatch = useDispatch();
  const [processing, setProcessing] = useState(false);
  const active = !processing && !countdown.left && isValidPhone(phone);

  async function send() {
    if (viewName === "SignUp") {
      const { data, error } = await dispatch(isSigned(phone));
      if (error) return alert("系统异常, 请稍候重试");
      if (data?.signed) return onAccountExists();
    }
    const { error } = await dispatch(getVerifyCode(phone, ViewNameToSMSType[viewName]));
    if (error) return alert(getErrorMessage(error));
    countdown.start();
    onSent();
  }

  const press = useGuardedPress(async () => {
    setProcessing(true);
    await send();
    setProcessing(false);
  });

  return (
    <Pressable
      accessibilityRole="button"
      disabled={!active}
      hitSlop={8}
      onPress={press}
      style={[styles.button, active && styles.active]}
    >
      <Text style={[styles.text, active && styles.activeText]}>
        {countdown.left ? `剩余${countdown.left}秒` : "获取验证码"}
      </Text>
    </Pressable>
  );
}

const styles = StyleSheet.create({
  button: {
    width: 96,
    height: 32,
    borderRadius: 6,
    alignItems: "center",
    justifyContent: "center",
    backgroundColor: ElementColors.disabledButton,
  },
  active: { backgroundColor: Colors.primary },
  text: Type.note,
  activeText: { color: Colors.onFill },
});
