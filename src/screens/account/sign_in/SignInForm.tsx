import { useRef, useState } from "react";
import { StyleSheet, View } from "react-native";

import { isValidPassword, isValidPhone, isValidVerifyCode, normalizeMobileNumber } from "@/common/validators";
import { Colors } from "@/constants/theme";
import { goToAssignScreen, popTopScreen } from "@/navigation/helpers";
import type { TextInputRef } from "@/platform/text";
import { keepFocus } from "@/platform/textEntry";
import { useDispatch, useSelector } from "@/store/hooks";
import { handleLoginIdChanged, handlePasswordChanged, handleVerifyCodeChanged } from "@/store/views/actions";
import { getLoginForm } from "@/store/views/selectors";
import { AppStatusBar } from "@/ui/kit/bars/AppStatusBar";
import { IconButton } from "@/ui/kit/buttons/IconButton";
import { PrimaryButton } from "@/ui/kit/buttons/PrimaryButton";
import { useGuardedPress } from "@/ui/kit/buttons/useGuardedPress";
import { Loading } from "@/ui/kit/pages/Loading";
import { ScreenContainer } from "@/ui/kit/pages/ScreenContainer";

import key from "@assets/pictures/key.png";
import lock from "@assets/pictures/lock.png";
import phone from "@assets/pictures/phone.png";

import { Agreement } from "../Agreement";
import { AgreementLink } from "../AgreementLink";
import { PasswordTip } from "../PasswordTip";
import { TextLink } from "../TextLink";
import { CodeButton } from "./CodeButton";
import { ExternalSignIn } from "./ExternalSignIn";
import { Field } from "./Field";
import { SignInLayout } from "./SignInLayout";
import { signInViews } from "./signInViews";
import type { Form, SignInViewName } from "./signInViews";
import { useCountdown } from "./useCountdown";
import { abandonSignIn, useSignIn } from "./useSignIn";

const rules = {
  loginId: {
    change: handleLoginIdChanged,
    // Surrounding spaces are allowed, because the store trims the number.
    isValid: (text: string) => isValidPhone(text.trim()),
    error: "手机格式错误，请重新输入",
  },
  password: {
    change: handlePasswordChanged,
    isValid: isValidPassword,
    error: "密码格式错误，请重新输入",
  },
  verifyCode: {
    change: handleVerifyCodeChanged,
    isValid: isValidVerifyCode,
    error: "验证码格式错误，请重新输入",
  },
};
const noErrors: Form = { loginId: "", password: "", verifyCode: "" };

interface Props {
  componentId: string;
  viewName: Exclude<SignInViewName, "SignUpConfirm">;
  /** The service's id of the external account that is to be bound to the phone. */
  externalId: string;
}

export function SignInForm({ componentId, viewName, externalId }: Props) {
  const dispatch = useDispatch();
  const form = useSelector(getLoginForm);
  const [errors, setErrors] = useState(noErrors);
  const [passwordEyeOpening, setPasswordEyeOpening] = useState(false);
  const [isChecked, setIsChecked] = useState(false);
  const countdown = useCountdown(60);
  const passwordField = useRef<TextInputRef>(null);
  const codeField = useRef<TextInputRef>(null);
  const view = signInViews[viewName];

  const change = (field: keyof typeof rules) => (text: string) => {
    const { change, isValid, error } = rules[field];
    dispatch(change(text));
    setErrors({ ...errors, [field]: isValid(text) ? "" : error });
  };
  const toggleView = (name: SignInViewName) => {
    setErrors(noErrors);
    goToAssignScreen("Login", { viewName: name });
  };
  const goTo = (name: SignInViewName) => () => {
    dispatch(abandonSignIn());
    toggleView(name);
  };
  const toggleAgreement = useGuardedPress(() => setIsChecked(!isChecked), 200);
  const closeView = () => void popTopScreen(componentId);

  const { processing, isHidden, signIn } = useSignIn({
    view,
    componentId,
    externalId,
    onAccountExists: () => {
      countdown.stop();
      toggleView("SignUpConfirm");
    },
  });
  const isComplete =
    rules.loginId.isValid(form.loginId) &&
    (viewName === "Login" || rules.verifyCode.isValid(form.verifyCode)) &&
    (!view.passwordPlaceholder || rules.password.isValid(form.password)) &&
    (viewName !== "SignUp" || isChecked);
  const submit = () => {
    if (!isComplete || processing) return;
    setErrors(noErrors);
    void signIn();
  };

  if (isHidden) {
    return (
      <ScreenContainer>
        <AppStatusBar />
        <Loading />
      </ScreenContainer>
    );
  }
  return (
    <SignInLayout title={view.title} onBack={view.hasArrow ? closeView : undefined}>
      <Field
        icon={phone}
        label={view.phoneLabel ?? "手机"}
        placeholder="请输入手机号"
        keyboardType="phone-pad"
        autoComplete="tel"
        value={form.loginId}
        // Autofill may add the country code or split the digits into groups.
        onChangeText={(text) => change("loginId")(normalizeMobileNumber(text))}
        returnKeyType="next"
        submitBehavior="submit"
        onSubmitEditing={() => (passwordField.current ?? codeField.current)?.focus()}
        error={errors.loginId}
      />
      {viewName !== "Login" && (
        <Field
          ref={codeField}
          icon={key}
          label="验证码"
          placeholder="请输入验证码"
          keyboardType="number-pad"
          autoComplete="one-time-code"
          value={form.verifyCode}
          onChangeText={(text) => change("verifyCode")(text.trim())}
          onSubmitEditing={submit}
          error={errors.verifyCode}
        >
          <CodeButton
            viewName={viewName}
            phone={form.loginId}
            countdown={countdown}
            onSent={() => setErrors(noErrors)}
            onAccountExists={() => setErrors({ ...errors, loginId: "手机号已注册，请直接登录" })}
          />
        </Field>
      )}
      {view.passwordPlaceholder && (
        <View style={styles.password}>
          <Field
            ref={passwordField}
            icon={lock}
            label="密码"
            placeholder={view.passwordPlaceholder}
            secureTextEntry={!passwordEyeOpening}
            autoComplete={viewName === "Login" ? "current-password" : "new-password"}
            value={form.password}
            onChangeText={change("password")}
            returnKeyType="go"
            onSubmitEditing={submit}
            error={viewName === "Login" ? errors.password : ""}
          >
            <View {...keepFocus}>
              <IconButton
                accessibilityLabel={passwordEyeOpening ? "隐藏密码" : "显示密码"}
                iconName={passwordEyeOpening ? "eye" : "eye_closed"}
                iconSize={14}
                iconColor={Colors.hint}
                extraStyles={styles.eye}
                onPress={() => setPasswordEyeOpening(!passwordEyeOpening)}
              />
            </View>
          </Field>
          {viewName !== "Login" && <PasswordTip additionStyle={!!errors.password && styles.wrong} />}
        </View>
      )}
      {viewName === "Login" && (
        <View style={styles.links}>
          <TextLink text="使用手机验证码登录" onPress={goTo("VERIFY_LOGIN")} />
          <View style={styles.rightLinks}>
            <TextLink text="忘记密码" onPress={goTo("ForgotPassword")} />
            <TextLink text="注册" onPress={goTo("SignUp")} />
          </View>
        </View>
      )}
      {viewName === "VERIFY_LOGIN" && <TextLink text="使用账号密码登录" onPress={closeView} />}
      <PrimaryButton text={view.button} disabled={!isComplete} processing={processing} onPress={submit} />
      {viewName === "Login" && <ExternalSignIn componentId={componentId} />}
      {viewName === "SignUp" && (
        <Agreement isChecked={isChecked} onToggle={toggleAgreement}>
          <AgreementLink page="隐私政策" name="用户隐私协议" />
          <AgreementLink page="服务协议" />
        </Agreement>
      )}
    </SignInLayout>
  );
}

const styles = StyleSheet.create({
  password: { gap: 8 },
  // Aligns the glyph, not the disc around it, with the end of the line.
  eye: { marginRight: -9 },
  wrong: { color: Colors.danger },
  links: { flexDirection: "row", justifyContent: "space-between" },
  rightLinks: { flexDirection: "row", gap: 16 },
});
