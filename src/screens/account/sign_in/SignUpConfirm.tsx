import { StyleSheet, View } from "react-native";

import { DefaultUserIcon } from "@/constants/general";
import { Colors, Type } from "@/constants/theme";
import { popTopScreen } from "@/navigation/helpers";
import { useBackOverride } from "@/navigation/useBackOverride";
import { Text } from "@/platform/text";
import { useDispatch, useSelector } from "@/store/hooks";
import { handleLoginIdChanged } from "@/store/views/actions";
import { getLoginForm } from "@/store/views/selectors";
import { PrimaryButton } from "@/ui/kit/buttons/PrimaryButton";
import { StaffIcon } from "@/ui/kit/people/StaffIcon";

import { SignInLayout } from "./SignInLayout";
import { signInViews } from "./signInViews";
import { TextLink } from "../TextLink";
import { abandonSignIn, useSignIn } from "./useSignIn";

const view = signInViews.SignUpConfirm;

/** Shown to a new user whose phone already has an account. The session of that account is already open. */
export function SignUpConfirm({ componentId }: { componentId: string }) {
  const dispatch = useDispatch();
  const { loginId } = useSelector(getLoginForm);
  const { processing, signIn } = useSignIn({ view, componentId });

  const signUpOtherPhone = () => {
    dispatch(handleLoginIdChanged(""));
    dispatch(abandonSignIn());
    void popTopScreen(componentId);
  };
  useBackOverride(componentId, signUpOtherPhone);

  return (
    <SignInLayout title={view.title} onBack={signUpOtherPhone}>
      <View style={styles.reminder}>
        <StaffIcon size={48} avatar={{ small: DefaultUserIcon }} />
        <Text style={styles.name}>Kobi提醒</Text>
        <Text style={styles.text}>
          手机号<Text style={styles.phone}>{loginId}</Text>已注册，请确认是否使用该账号登录
        </Text>
      </View>
      <PrimaryButton text={view.button} processing={processing} onPress={signIn} />
      <View style={styles.link}>
        <TextLink text="使用其他手机号注册" onPress={signUpOtherPhone} />
      </View>
    </SignInLayout>
  );
}

const styles = StyleSheet.create({
  reminder: { alignItems: "center" },
  name: { ...Type.row, marginTop: 12, lineHeight: 24, fontWeight: "bold" },
  text: { marginTop: 8, fontSize: 15, lineHeight: 24, textAlign: "center", color: Colors.textWeak },
  phone: { fontWeight: "bold", color: Colors.primary },
  link: { alignItems: "center" },
});
