import { useEffect } from "react";
import { Image, Platform, StyleSheet, View } from "react-native";

import { clearStoreCache } from "@/actions/session/general";
import { AppConfig } from "@/constants/appConfig";
import { Colors, Type } from "@/constants/theme";
import { useScreenSize } from "@/navigation/column";
import { addBackGuard } from "@/navigation/nav";
import type { ScreenProps } from "@/navigation/nav";
import { openLink } from "@/platform/links";
import { Text } from "@/platform/text";
import { getConfig } from "@/store/general/selectors";
import { useDispatch, useSelector } from "@/store/hooks";
import { PrimaryButton } from "@/ui/kit/buttons/PrimaryButton";

import picture from "@assets/pictures/upgrade.png";

/** Asks the user to update the app. Cannot be closed, because the service does not support the installed version. */
export default function UpdateNotice({ componentId }: ScreenProps) {
  const dispatch = useDispatch();
  const config = useSelector(getConfig);
  const { width } = useScreenSize();
  const [version, page] =
    Platform.OS === "android"
      ? [config.AndroidLatestVersion, AppConfig.AppDownloadPageURL]
      : [config.IosLatestVersion, AppConfig.AppStorePageURL];

  useEffect(() => dispatch(clearStoreCache()), [dispatch]);
  useEffect(() => addBackGuard(componentId, () => true), [componentId]);

  return (
    <View style={styles.backdrop}>
      <View style={[styles.notice, { transform: [{ scale: Math.min(1, width / NOTICE_WIDTH) }] }]}>
        <Image source={picture} style={styles.picture} />
        <View style={styles.box}>
          <View style={styles.head}>
            <Text style={styles.title}>发现新版本</Text>
            <Text style={styles.version}>V {version}</Text>
          </View>
          <Text style={styles.text}>新版本又新增了很多炫酷的功能，升级后体验更顺畅！快去应用市场升级吧</Text>
          <PrimaryButton text="立即升级" onPress={() => void openLink(page)} style={styles.button} />
        </View>
      </View>
    </View>
  );
}

const NOTICE_WIDTH = 372;

const styles = StyleSheet.create({
  backdrop: {
    flex: 1,
    alignItems: "center",
    justifyContent: "center",
    backgroundColor: Colors.backdrop,
  },
  notice: { width: NOTICE_WIDTH, height: 420 },
  picture: { width: "100%", height: "100%", resizeMode: "contain" },
  box: {
    position: "absolute",
    left: 26,
    bottom: 46,
    width: 320,
    height: 171,
    paddingTop: 14,
    alignItems: "center",
    justifyContent: "space-between",
  },
  head: { flexDirection: "row", alignItems: "baseline", gap: 8 },
  title: { fontSize: 20, fontWeight: "bold", color: Colors.text },
  version: Type.note,
  text: { ...Type.note, paddingHorizontal: 24, lineHeight: 22, textAlign: "center" },
  button: { width: 272, height: 42, borderRadius: 21 },
});
