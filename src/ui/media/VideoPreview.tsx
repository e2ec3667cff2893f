import { useState } from "react";
import { StyleSheet, View } from "react-native";

import { getFileUrl } from "@/client/files";
import { Colors, ElementColors } from "@/constants/theme";
import { leave, type ScreenProps } from "@/navigation/nav";
import type { FileInfo } from "@/records/messaging";
import { AppStatusBar, StatusLightBar } from "@/ui/kit/bars/AppStatusBar";
import { BackButton } from "@/ui/kit/bars/BackButton";
import { NavBarLayout } from "@/ui/kit/bars/NavBarLayout";
import { useImageSource } from "@/ui/kit/icons/imageSource";
import { ScreenContainer } from "@/ui/kit/pages/ScreenContainer";

import { VideoPlayer } from "./VideoPlayer";

/** One video by itself. */
export default function VideoPreview({ componentId, file }: ScreenProps<{ file: Partial<FileInfo> }>) {
  const [isBarShown, showBar] = useState(true);
  // A file that belongs to no channel is loaded by its path instead of its id.
  const byPath = useImageSource(file?.path);
  const uri = byPath?.uri ?? (file?.id ? getFileUrl(file.id) : "");
  return (
    <ScreenContainer backgroundColor={ElementColors.mediaGround}>
      <AppStatusBar barStyle={StatusLightBar} />
      <NavBarLayout
        style={{ containerStyle: [styles.bar, !isBarShown && styles.hidden] }}
        leftButtons={
          <BackButton
            iconColor={Colors.onFill}
            pressBackground="transparent"
            backAction={() => leave(componentId)}
          />
        }
      />
      <View style={styles.video}>{uri !== "" && <VideoPlayer uri={uri} onFullScreen={showBar} />}</View>
    </ScreenContainer>
  );
}

const styles = StyleSheet.create({
  bar: { backgroundColor: "transparent" },
  hidden: { opacity: 0, pointerEvents: "none" },
  video: { flex: 1 },
});
