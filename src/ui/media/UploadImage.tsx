import { useState } from "react";
import { Pressable, StyleSheet, View } from "react-native";

import { downImage } from "@/actions/messaging/files/saveFiles";
import type { AvatarUploadData } from "@/actions/messaging/files/uploadData";
import { uploadImage } from "@/actions/messaging/images";
import { getFileName } from "@/common/files";
import { Colors, ElementColors } from "@/constants/theme";
import { leave, type ScreenProps } from "@/navigation/nav";
import { CachedImage } from "@/platform/image";
import { Text } from "@/platform/text";
import type { Image } from "@/records/organisation";
import { useDispatch } from "@/store/hooks";
import { AppStatusBar, StatusLightBar } from "@/ui/kit/bars/AppStatusBar";
import { BackButton } from "@/ui/kit/bars/BackButton";
import { NavBarLayout } from "@/ui/kit/bars/NavBarLayout";
import { useGuardedPress } from "@/ui/kit/buttons/useGuardedPress";
import { alertError } from "@/ui/kit/dialogs/alerts";
import { askOption } from "@/ui/kit/dialogs/askOption";
import { useImageSource } from "@/ui/kit/icons/imageSource";
import { Loading } from "@/ui/kit/pages/Loading";
import { ScreenContainer } from "@/ui/kit/pages/ScreenContainer";

import defaultHead from "@assets/pictures/default_head.png";

import { showSaveResult } from "./showSaveResult";

interface Props {
  /** A picture from the service, to view and to save. */
  avatar?: Image;
  /** A picture on this device, to upload. Used when `avatar` is omitted. */
  image?: AvatarUploadData;
  /** Whether the uploaded picture becomes the user's avatar. If not, it is passed to `operateFunc`. */
  isUserView?: boolean;
  operateFunc?: (image: Image) => void;
}

/** One picture at full width. */
export default function UploadImage({ componentId, avatar, image, ...upload }: ScreenProps<Props>) {
  const stored = useImageSource(avatar?.large);
  const placeholder = upload.isUserView ? undefined : defaultHead;
  const source = stored ?? (image ? { uri: image.path } : placeholder);
  const close = () => leave(componentId);

  const offerToSave = useGuardedPress(async () => {
    if (!avatar || !stored || !(await askOption({ 保存照片: true }))) return;
    await showSaveResult(downImage(stored.uri, getFileName(avatar.large)));
  });
  return (
    <ScreenContainer backgroundColor={ElementColors.mediaGround}>
      <AppStatusBar barStyle={StatusLightBar} />
      {avatar && (
        <NavBarLayout
          style={{ containerStyle: styles.top }}
          leftButtons={
            <BackButton iconColor={Colors.onFill} pressBackground="transparent" backAction={close} />
          }
        />
      )}
      <Pressable
        accessibilityRole="button"
        accessibilityLabel="头像"
        disabled={!avatar}
        style={styles.page}
        onPress={offerToSave}
      >
        <View style={styles.picture}>
          {source && <CachedImage source={source} contentFit="contain" style={styles.fill} />}
        </View>
        {!avatar && image && <UploadBar image={image} close={close} {...upload} />}
      </Pressable>
    </ScreenContainer>
  );
}

interface BarProps extends Pick<Props, "isUserView" | "operateFunc"> {
  image: AvatarUploadData;
  close: () => void;
}

function UploadBar({ image, isUserView, operateFunc = () => {}, close }: BarProps) {
  const dispatch = useDispatch();
  const [isSending, setSending] = useState(false);
  const send = useGuardedPress(async () => {
    setSending(true);
    const { error } = await dispatch(
      uploadImage({ image, operateFunc: isUserView ? undefined : operateFunc }),
    );
    setSending(false);
    if (error) alertError(error.server_error_id);
    else close();
  });
  return (
    <View style={styles.bar}>
      <Text accessibilityRole="button" style={styles.button} onPress={close}>
        取消
      </Text>
      {isSending ? (
        <View>
          <Loading size="small" />
        </View>
      ) : (
        <Text accessibilityRole="button" style={styles.button} onPress={send}>
          上传
        </Text>
      )}
    </View>
  );
}

const styles = StyleSheet.create({
  page: { flex: 1, justifyContent: "center" },
  picture: { height: 440, flexShrink: 1 },
  fill: { flex: 1 },
  top: { backgroundColor: "transparent" },
  bar: { marginTop: 65, paddingHorizontal: 24, flexDirection: "row", justifyContent: "space-between" },
  button: { fontSize: 17, color: Colors.onFill },
});
