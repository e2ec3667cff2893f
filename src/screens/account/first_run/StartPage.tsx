import { useEffect, useRef, useState } from "react";
import {
  Image,
  Platform,
  Pressable,
  ScrollView,
  type ScrollViewInstance,
  StyleSheet,
  View,
} from "react-native";

import { AppEventBus } from "@/common/appEventBus";
import { Colors } from "@/constants/theme";
import { useScreenSize } from "@/navigation/column";
import { showModalOverCurrentContext } from "@/navigation/helpers";
import { KeyValueStorage } from "@/platform/deviceStorage";
import { FileLogger } from "@/platform/fileLog";
import { Text } from "@/platform/text";
import { PrimaryButton } from "@/ui/kit/buttons/PrimaryButton";
import { ScreenContainer } from "@/ui/kit/pages/ScreenContainer";

import welcome from "@assets/pictures/newbie_guide/1.png";
import goals from "@assets/pictures/newbie_guide/2.png";
import tasks from "@assets/pictures/newbie_guide/3.png";
import teamwork from "@assets/pictures/newbie_guide/4.png";
import templates from "@assets/pictures/newbie_guide/5.png";

const pages = [
  { image: welcome, title: "Wendro", detailInfo: "以目标和事为中心的企业管理软件" },
  { image: goals, title: "战略目标", detailInfo: "自上而下拆解，自动汇总结果" },
  { image: tasks, title: "事情落地", detailInfo: "风险实时传递，实时跟进结果" },
  { image: teamwork, title: "内外协作", detailInfo: "信息实时同步，以事为中心沟通" },
  { image: templates, title: "能力复用", detailInfo: "海量公共模板，个性化场景需求", includeButton: true },
];

/** The first run: asks for consent, then introduces the app. The start-up continues when the user has finished it. */
export default function StartPage() {
  const { width, height } = useScreenSize();
  const [activePage, setActivePage] = useState(0);
  const list = useRef<ScrollViewInstance>(null);

  // In low windows, the picture shrinks to leave room for the texts, the button and the dots.
  const pictureHeight = Math.min(height * 0.6, height - 210);
  const scrollToPage = (page: number) => list.current?.scrollTo({ x: page * width });

  useEffect(() => void showModalOverCurrentContext("ApplyAgreement"), []);

  return (
    <ScreenContainer extraStyle={styles.screen}>
      <ScrollView
        ref={list}
        style={styles.list}
        horizontal
        pagingEnabled
        bounces={false}
        showsHorizontalScrollIndicator={false}
        scrollEventThrottle={16}
        onScroll={({ nativeEvent }) => setActivePage(Math.round(nativeEvent.contentOffset.x / width))}
      >
        {pages.map(({ image, title, detailInfo, includeButton }, i) => (
          // A mouse cannot swipe, so a click turns the page.
          <Pressable
            key={title}
            accessible={false}
            tabIndex={-1}
            onPress={includeButton ? undefined : () => scrollToPage(i + 1)}
            style={[styles.page, { width }]}
          >
            <Image source={image} resizeMode="contain" style={{ width, height: pictureHeight }} />
            <Text accessibilityRole="header" style={styles.title}>
              {title}
            </Text>
            <Text style={styles.detail}>{detailInfo}</Text>
            {includeButton && <PrimaryButton text="立即使用" onPress={askForStorage} style={styles.button} />}
          </Pressable>
        ))}
      </ScrollView>
      <View style={styles.dots}>
        {pages.map(({ title }, i) => (
          <Pressable
            key={title}
            accessibilityRole="button"
            accessibilityLabel={title}
            onPress={() => scrollToPage(i)}
            style={styles.choice}
          >
            <View style={[styles.dot, i === activePage && styles.activeDot]} />
          </Pressable>
        ))}
      </View>
    </ScreenContainer>
  );
}

function askForStorage() {
  // Browsers give every page its own storage, which needs no permission.
  if (Platform.OS === "web") return finishFirstRun();
  showModalOverCurrentContext("StoreAgreement", { confirmCallback: finishFirstRun });
}

function finishFirstRun() {
  KeyValueStorage.setStorageAsync("isFirst", "true").catch((error) =>
    FileLogger.error("Could not store that the first run is over: ", error),
  );
  AppEventBus.emit("QELInit");
}

const styles = StyleSheet.create({
  screen: { justifyContent: "center" },
  list: { flexGrow: 0 },
  page: { alignItems: "center" },
  title: { fontSize: 26, lineHeight: 36, fontWeight: "bold", color: Colors.text },
  detail: { marginTop: 8, fontSize: 15, lineHeight: 22, color: Colors.textWeak },
  button: { width: 350, maxWidth: "90%", marginTop: 24 },
  dots: { flexDirection: "row", justifyContent: "center", marginTop: 20 },
  choice: { paddingVertical: 12, paddingHorizontal: 5 },
  dot: { width: 8, height: 8, borderRadius: 4, backgroundColor: Colors.line },
  activeDot: { backgroundColor: Colors.primary },
});
