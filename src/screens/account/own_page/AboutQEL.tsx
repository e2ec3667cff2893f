import { Image, ScrollView, StyleSheet, View } from "react-native";

import { AppConfig } from "@/constants/appConfig";
import { Colors, Type } from "@/constants/theme";
import { goToAssignScreen } from "@/navigation/helpers";
import { appVersion } from "@/platform/deviceInfo";
import { Text } from "@/platform/text";
import { getConfig } from "@/store/general/selectors";
import { useSelector } from "@/store/hooks";
import { useGuardedPress } from "@/ui/kit/buttons/useGuardedPress";
import { Page } from "@/ui/kit/pages/Page";
import { SettingListItem } from "@/ui/kit/rows/SettingListItem";

import logo from "@assets/pictures/logo_square.png";

import { openAgreement } from "../openAgreement";

export default function AboutQEL() {
  const { SiteName = "" } = useSelector(getConfig);
  const openNotes = useGuardedPress(() => goToAssignScreen("FunctionIntroduction"));
  const open = useGuardedPress(openAgreement);

  return (
    <Page title={`关于${SiteName}`}>
      <ScrollView>
        <View style={styles.app}>
          <Image source={logo} style={styles.logo} />
          <Text style={styles.name}>{SiteName}</Text>
          <Text style={styles.detail}>版本-{appVersion}</Text>
          <Text style={styles.detail}>ICP备案号：{AppConfig.SiteRegistrationNumber}</Text>
        </View>
        <View style={styles.rows}>
          <SettingListItem label="功能介绍" itemAction={openNotes} />
          <SettingListItem label="服务协议" itemAction={() => open("服务协议")} />
          <SettingListItem label="隐私政策" itemAction={() => open("隐私政策")} />
        </View>
      </ScrollView>
    </Page>
  );
}

const styles = StyleSheet.create({
  app: { paddingTop: 40, paddingBottom: 32, alignItems: "center" },
  logo: { width: 72, height: 72, borderRadius: 16 },
  name: {
    marginTop: 12,
    marginBottom: 4,
    fontSize: 20,
    lineHeight: 28,
    fontWeight: "bold",
    color: Colors.text,
  },
  detail: { ...Type.small, lineHeight: 20 },
  rows: { paddingLeft: 16 },
});
