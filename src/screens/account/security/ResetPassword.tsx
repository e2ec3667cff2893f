import { useState } from "react";
import { StyleSheet, View } from "react-native";

import { changePassword, verifyPassword } from "@/actions/session/account";
import { isValidPassword } from "@/common/validators";
import { Colors, ElementColors, Type } from "@/constants/theme";
import { alert } from "@/navigation/alert";
import { dismissAllModals } from "@/navigation/helpers";
import { isOpen, type ScreenProps } from "@/navigation/nav";
import { FormScrollView } from "@/platform/formScrollView";
import { Text, TextInput } from "@/platform/text";
import { useDispatch } from "@/store/hooks";
import { PrimaryButton } from "@/ui/kit/buttons/PrimaryButton";
import { IconFont } from "@/ui/kit/icons/IconFont";
import { Page } from "@/ui/kit/pages/Page";

import { PasswordTip } from "../PasswordTip";

const errorTexts: Record<string, string | undefined> = {
  invalid_same_password: "新密码不能和原密码相同，请更换其他密码。",
  invalid_old_password: "原密码格式错误",
  invalid_new_password: "新密码格式错误",
};

type Props = ScreenProps<{
  /** The current password, which the service has just verified. */
  oldPassword: string;
}>;

export default function ResetPassword({ componentId, oldPassword }: Props) {
  const dispatch = useDispatch();
  const [newPassword, setNewPassword] = useState("");
  const [isSending, setIsSending] = useState(false);

  const isValid = isValidPassword(newPassword);

  async function submit() {
    if (isSending) return;
    if (!isValid) return alert("请输入正确的新密码");
    if (!isValidPassword(oldPassword)) return alert("请输入正确的原密码");
    setIsSending(true);
    const { error } = await dispatch(changePassword(oldPassword, newPassword));
    // Perhaps only the response was lost, to this request or to an earlier one. Then the new password is already in
    // force, and the service refuses the old one.
    const mayBeChanged = !!error && error.server_error_id !== "invalid_same_password";
    const isChanged = mayBeChanged && (await dispatch(verifyPassword(newPassword))).data?.status === "OK";
    setIsSending(false);
    if (error && !isChanged) return alert(errorTexts[error.server_error_id ?? ""] ?? "系统繁忙，请稍后再试");
    if (isOpen(componentId)) await dismissAllModals();
  }

  return (
    <Page title="重设密码">
      <FormScrollView style={styles.view} contentContainerStyle={styles.page}>
        <View style={styles.card}>
          <View style={styles.head}>
            <IconFont name="password" size={20} color={ElementColors.passwordGlyph} />
            <Text style={Type.note}>密码</Text>
          </View>
          <TextInput
            secureTextEntry
            autoFocus
            autoCapitalize="none"
            autoCorrect={false}
            autoComplete="new-password"
            aria-label="新密码"
            placeholder="请输入新密码"
            placeholderTextColor={Colors.inactive}
            returnKeyType="done"
            value={newPassword}
            onChangeText={setNewPassword}
            onSubmitEditing={() => void submit()}
            style={styles.input}
          />
          <PasswordTip />
          <PrimaryButton
            text="确定"
            disabled={!isValid}
            processing={isSending}
            onPress={() => void submit()}
            style={[styles.button, isValid && styles.validButton]}
          />
        </View>
      </FormScrollView>
    </Page>
  );
}

const styles = StyleSheet.create({
  view: { backgroundColor: Colors.panel },
  page: { padding: 16 },
  card: { padding: 20, borderRadius: 16, backgroundColor: Colors.surface },
  head: { flexDirection: "row", alignItems: "center", gap: 13 },
  input: {
    ...Type.row,
    height: 48,
    marginBottom: 8,
    padding: 0,
    borderBottomWidth: 1,
    borderBottomColor: Colors.line,
    outlineWidth: 0,
  },
  button: { marginTop: 24, borderRadius: 16, backgroundColor: ElementColors.disabledCommit },
  validButton: { backgroundColor: ElementColors.commit },
});
