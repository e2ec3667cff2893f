import { Pressable, StyleSheet, View } from "react-native";

import { fileSizeFormat, isSvg, isVideo } from "@/common/files";
import { Colors, DefaultTheme } from "@/constants/theme";
import { Text } from "@/platform/text";
import type { FileInfo } from "@/records/messaging";
import { canDownloadFilesOnMobile } from "@/store/general/selectors";
import { useSelector } from "@/store/hooks";
import { useGuardedPress } from "@/ui/kit/buttons/useGuardedPress";
import { IconFont } from "@/ui/kit/icons/IconFont";

import { ProgressBar } from "./ProgressBar";

export interface FullPicture {
  loadSize: number;
  loadEnd: boolean;
}

interface Props {
  file: FileInfo;
  /** Progress of the running download, from 0 to 1. */
  download: number | undefined;
  /** Load progress of the full picture: undefined until it is requested, null when it failed to load. */
  full: FullPicture | null | undefined;
  onViewOriginal: () => void;
  onDownload: () => void;
}

const inBrackets = (value: string) => (value ? `(${value})` : "");

export function GalleryFooter({ file, download, full, onViewOriginal, onDownload }: Props) {
  const canDownload = useSelector(canDownloadFilesOnMobile);
  const viewOriginal = useGuardedPress(onViewOriginal);
  const save = useGuardedPress(onDownload);
  if (download !== undefined) return <ProgressBar color={DefaultTheme.QELColor} progress={download} />;

  const size = inBrackets(fileSizeFormat(file.size));
  const button = (text: string, press: () => void) => (
    <Pressable accessibilityRole="button" onPress={press} style={styles.button}>
      <Text style={styles.text}>{text}</Text>
    </Pressable>
  );
  if (isVideo(file)) return button(`下载视频${size}`, save);
  return (
    <>
      {!isSvg(file) && !full && button(`查看原图${size}`, viewOriginal)}
      {full && !full.loadEnd && file.size > 0 && (
        <View style={styles.button}>
          <Text style={styles.text}>
            加载中{inBrackets(`${Math.min(100, Math.round((full.loadSize / file.size) * 100))}%`)}
          </Text>
        </View>
      )}
      {canDownload && (
        <Pressable
          accessibilityRole="button"
          accessibilityLabel="下载"
          onPress={save}
          style={styles.download}
        >
          <IconFont name="download" size={24} color={Colors.onFill} />
        </Pressable>
      )}
    </>
  );
}

const styles = StyleSheet.create({
  button: {
    paddingHorizontal: 16,
    paddingVertical: 8,
    borderRadius: 8,
    backgroundColor: "rgba(60,60,60,0.8)",
  },
  text: { fontSize: 14, color: Colors.onFill },
  download: {
    position: "absolute",
    right: 16,
    width: 40,
    height: 40,
    alignItems: "center",
    justifyContent: "center",
    borderRadius: 8,
    backgroundColor: "rgba(60,60,60,0.8)",
  },
});
