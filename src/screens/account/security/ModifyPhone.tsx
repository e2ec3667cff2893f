import { Image, ScrollView, StyleSheet } from "react-native";

import { Colors, Type } from "@/constants/theme";
import { goToAssignScreen } from "@/navigation/helpers";
import type { ScreenProps } from "@/navigation/nav";
import { Text } from "@/platform/text";
import { useDispatch, useSelector } from "@/store/hooks";
import { getCurrentUser } from "@/store/users/selectors";
import { PrimaryButton } from "@/ui/kit/buttons/PrimaryButton";
import { alertError } from "@/ui/kit/dialogs/alerts";
import { Page } from "@/ui/kit/pages/Page";

import picture from "@assets/pictures/abbreviate_phone.png";

import { askPassword } from "./askPassword";

const HINT = "如果忘记密码，请到“我的”页面，点击“密码-忘记密码”以设置新密码。";

/** Shows the phone number that the user signs in with. To change it, a view of the sign-in screen opens. */
export default function ModifyPhone({ componentId }: ScreenProps) {
  const dispatch = useDispatch();
  const phone = useSelector(getCurrentUser)?.phone;

  async function change() {
    if (await dispatch(askPassword(componentId, HINT, alertError))) {
      goToAssignScreen("Login", { viewName: "ModifyPhone" });
    }
  }
  return (
    <Page title="更换手机号">
      <ScrollView contentContainerStyle={styles.page}>
        <Image source={picture} style={styles.picture} />
        <Text style={styles.phone}>你当前手机号：{phone}</Text>
        <PrimaryButton text="更换手机号" onPress={() => void change()} style={styles.button} />
        <Text style={styles.hint}>更换手机后，登录手机号为更新后的号码</Text>
      </ScrollView>
    </Page>
  );
}

const styles = StyleSheet.create({
  page: { paddingTop: 56, paddingHorizontal: 24, paddingBottom: 24, alignItems: "center" },
  picture: { width: 61, height: 115 },
  phone: { ...Type.row, marginTop: 32, marginBottom: 40 },
  button: { alignSelf: "stretch" },
  hint: { ...Type.small, marginTop: 16, color: Colors.textWeak },
});
