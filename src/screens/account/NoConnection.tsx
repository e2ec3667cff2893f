import { useEffect } from "react";
import { Image, ScrollView, StyleSheet } from "react-native";

import type { Result } from "@/common/result";
import { Type } from "@/constants/theme";
import { onConnectionChange } from "@/platform/network";
import { AlertText } from "@/platform/text";
import { AppStatusBar } from "@/ui/kit/bars/AppStatusBar";
import { PrimaryButton } from "@/ui/kit/buttons/PrimaryButton";
import { ScreenContainer } from "@/ui/kit/pages/ScreenContainer";
import { useLoad } from "@/ui/kit/pages/useLoad";

import logo from "@assets/pictures/logo_square.png";

import { TextLink } from "./TextLink";

interface Props {
  /** Loads the user again, and opens the next screen when that succeeds. */
  retry: () => Promise<Result<unknown>>;
  signInAgain: () => void;
}

/** Shown when a signed-in user starts the app while the service cannot be reached. */
export default function NoConnection({ retry, signInAgain }: Props) {
  const load = useLoad(retry);
  const { loader } = load;
  useEffect(() => loader.start(), [loader]);
  useEffect(() => onConnectionChange((connected) => connected && loader.retryNow()), [loader]);

  return (
    <ScreenContainer>
      <AppStatusBar />
      <ScrollView contentContainerStyle={styles.page}>
        <Image source={logo} style={styles.logo} />
        <AlertText style={styles.text}>无法连接服务器</AlertText>
        <PrimaryButton
          text="重试"
          processing={load.status === "waiting"}
          onPress={load.retry}
          style={styles.button}
        />
        <TextLink text="使用其他账号登录" onPress={signInAgain} />
      </ScrollView>
    </ScreenContainer>
  );
}

const styles = StyleSheet.create({
  page: { flexGrow: 1, alignItems: "center", justifyContent: "center", padding: 24 },
  logo: { width: 72, height: 72, borderRadius: 16 },
  text: { ...Type.title, marginTop: 24 },
  button: { alignSelf: "center", width: "100%", maxWidth: 280, marginTop: 32, marginBottom: 24 },
});
