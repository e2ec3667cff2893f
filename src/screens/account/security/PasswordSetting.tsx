import { ScrollView, StyleSheet } from "react-native";

import { alert } from "@/navigation/alert";
import { goToAssignScreen, showModal } from "@/navigation/helpers";
import type { ScreenProps } from "@/navigation/nav";
import { useDispatch } from "@/store/hooks";
import { useGuardedPress } from "@/ui/kit/buttons/useGuardedPress";
import { Page } from "@/ui/kit/pages/Page";
import { SettingListItem } from "@/ui/kit/rows/SettingListItem";

import { askPassword } from "./askPassword";

const HINT = "如果忘记密码，请取消后，点击“忘记密码”以设置新密码。";

const errorTexts: Record<string, string | undefined> = {
  invalid_password: "原密码输入错误",
  invalid_user_id: "用户权限错误",
};
const showError = (errorId: string) => alert(errorTexts[errorId] ?? "系统异常, 请稍候重试");

/** Offers two ways to set a new password: with the old password, or with a code sent to the phone. */
export default function PasswordSetting({ componentId }: ScreenProps) {
  const dispatch = useDispatch();
  const reset = useGuardedPress(async () => {
    const oldPassword = await dispatch(askPassword(componentId, HINT, showError));
    if (oldPassword) showModal("ResetPassword", { oldPassword });
  });
  const recover = useGuardedPress(() => goToAssignScreen("Login", { viewName: "ForgotPassword" }));

  return (
    <Page title="密码">
      <ScrollView contentContainerStyle={styles.rows}>
        <SettingListItem label="重设密码" itemAction={reset} />
        <SettingListItem label="忘记密码" itemAction={recover} />
      </ScrollView>
    </Page>
  );
}

const styles = StyleSheet.create({ rows: { paddingLeft: 16 } });
