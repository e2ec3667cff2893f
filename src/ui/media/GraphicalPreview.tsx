import { useEffect, useState } from "react";
import { Animated, Pressable, StyleSheet, View } from "react-native";
import { useSafeAreaInsets } from "react-native-safe-area-context";

import { isSvg, isVideo } from "@/common/files";
import { Colors, ElementColors } from "@/constants/theme";
import { useScreenSize } from "@/navigation/column";
import { showModal, showOperateResult } from "@/navigation/helpers";
import { leave, type ScreenProps } from "@/navigation/nav";
import { StatusBar } from "@/platform/statusBar";
import { Text } from "@/platform/text";
import type { FileInfo } from "@/records/messaging";
import { useGuardedPress } from "@/ui/kit/buttons/useGuardedPress";
import { Loading } from "@/ui/kit/pages/Loading";

import { GalleryButton } from "./GalleryButton";
import { GalleryFooter, type FullPicture } from "./GalleryFooter";
import { isElongated } from "./galleryMotion";
import { GalleryPage } from "./GalleryPage";
import { PagedGallery } from "./PagedGallery";
import { useGalleryDownloads } from "./useGalleryDownloads";
import { useGalleryFiles, type GallerySource } from "./useGalleryFiles";

const REQUESTED: FullPicture = { loadSize: 0, loadEnd: false };

/** Shows the pictures and videos of a channel at full size, side by side. */
export default function GraphicalPreview({ componentId, ...source }: ScreenProps<GallerySource>) {
  const { channelId, fromChannelDetail } = source;
  const insets = useSafeAreaInsets();
  const screen = useScreenSize();
  const { files, current, settle, isLoading } = useGalleryFiles(source);
  const { downloads, save } = useGalleryDownloads();
  const [fullPictures, setFullPictures] = useState<Record<string, FullPicture | null>>({});
  const [areBarsShown, showBars] = useState(true);
  const [bars] = useState(() => new Animated.Value(1));
  useEffect(() => {
    Animated.timing(bars, {
      toValue: areBarsShown ? 1 : 0,
      duration: 300,
      useNativeDriver: true,
    }).start();
  }, [bars, areBarsShown]);

  const close = () => leave(componentId);
  const openAll = useGuardedPress(() => showModal("ChannelDetailImages", { channelId }));

  const file = files.find(({ id }) => String(id) === current);
  if (!file) {
    return (
      <Pressable accessibilityRole="button" accessibilityLabel="关闭" style={styles.empty} onPress={close}>
        {isLoading ? <Loading color={Colors.onFill} /> : <Text style={styles.text}>图像 无法展现...</Text>}
      </Pressable>
    );
  }

  const updateFullPicture = (id: number, next: Partial<FullPicture> | null) =>
    setFullPictures((previous) => ({
      ...previous,
      [id]: next && { ...REQUESTED, ...previous[id], ...next },
    }));
  // The preview of a long screenshot is too coarse to be read, so the full picture loads without a press.
  const getFull = (one: FileInfo) =>
    fullPictures[one.id] === undefined && isElongated(screen, one) && !isSvg(one)
      ? REQUESTED
      : fullPictures[one.id];
  const pages = files.map((one) => ({
    key: String(one.id),
    isPicture: !isVideo(one),
    width: one.width,
    height: one.height,
    file: one,
  }));
  const buttonStyle = isVideo(file) && styles.overVideo;

  return (
    <View style={styles.screen}>
      <StatusBar barStyle="light-content" hidden={!areBarsShown} />
      <PagedGallery
        pages={pages}
        current={current}
        onSettle={(key) => {
          settle(key);
          showBars(true);
        }}
        onClose={close}
        renderPage={({ file: shown }) => (
          <GalleryPage
            file={shown}
            isCurrent={shown === file}
            isFull={!!getFull(shown)}
            onLoadedBytes={(loadSize) => updateFullPicture(shown.id, { loadSize })}
            onFullLoaded={() => updateFullPicture(shown.id, { loadEnd: true })}
            onFullFailed={() => {
              updateFullPicture(shown.id, null);
              void showOperateResult(false, "请稍后重试");
            }}
            onFullScreen={showBars}
          />
        )}
      />
      <Animated.View
        pointerEvents={areBarsShown ? "box-none" : "none"}
        style={[styles.header, { top: Math.max(24, insets.top), opacity: bars }]}
      >
        <GalleryButton icon="empty_record" label="关闭" onPress={close} style={buttonStyle} />
        {!fromChannelDetail && (
          <GalleryButton icon="picture" label="图片视频" onPress={openAll} style={buttonStyle} />
        )}
      </Animated.View>
      <Animated.View
        pointerEvents={areBarsShown ? "box-none" : "none"}
        style={[
          styles.footer,
          {
            bottom: insets.bottom,
            opacity: bars,
            transform: [{ translateY: bars.interpolate({ inputRange: [0, 1], outputRange: [80, 0] }) }],
          },
        ]}
      >
        <GalleryFooter
          file={file}
          download={downloads[file.id]}
          full={getFull(file)}
          onViewOriginal={() => updateFullPicture(file.id, {})}
          onDownload={() => void save(file)}
        />
      </Animated.View>
    </View>
  );
}

const styles = StyleSheet.create({
  screen: { flex: 1, backgroundColor: ElementColors.mediaGround },
  empty: {
    flex: 1,
    alignItems: "center",
    justifyContent: "center",
    backgroundColor: ElementColors.mediaGround,
  },
  text: { fontSize: 16, color: Colors.onFill },
  header: {
    position: "absolute",
    left: 16,
    right: 16,
    height: 48,
    flexDirection: "row",
    alignItems: "center",
    justifyContent: "space-between",
  },
  overVideo: { backgroundColor: "rgba(0,0,0,0.4)" },
  footer: {
    position: "absolute",
    left: 0,
    right: 0,
    height: 64,
    paddingHorizontal: 16,
    alignItems: "center",
    justifyContent: "center",
  },
});
