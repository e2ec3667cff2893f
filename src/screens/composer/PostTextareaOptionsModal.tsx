import { Pressable, StyleSheet, View } from "react-native";
import { useSafeAreaInsets } from "react-native-safe-area-context";

import { buildFilesForPreview, buildFileUploadData } from "@/actions/messaging/files/uploadData";
import { createPendingPosts } from "@/actions/messaging/pendingPosts";
import { sendGroupPosts } from "@/actions/messaging/sendQueue";
import { AppEventBus } from "@/common/appEventBus";
import { Colors, ElementColors, Type } from "@/constants/theme";
import { dismissSpecifiedModal, showModal } from "@/navigation/helpers";
import type { ScreenProps } from "@/navigation/nav";
import { pickDocument } from "@/platform/documentPicker";
import { Text } from "@/platform/text";
import type { Id } from "@/records/common";
import { useDispatch } from "@/store/hooks";
import type { FileUploadData } from "@/store/posts/types";
import { useGuardedPress } from "@/ui/kit/buttons/useGuardedPress";
import { IconFont, type GlyphName } from "@/ui/kit/icons/IconFont";
import { hasStoragePermission } from "@/ui/media/mediaPermissions";
import { PhotoLibraryButton } from "@/ui/media/PhotoLibraryButton";
import { keepSendable, takePicture } from "@/ui/media/pickPictures";

interface Props {
  currentChannelId: Id;
  /** Called with the text of the chosen command. */
  handleTextChange: (text: string) => void;
  onCancelPress?: () => void;
}

/** Offers what can be sent besides text: commands, pictures, a photo or a file. */
export default function PostTextareaOptionsModal({
  componentId,
  currentChannelId,
  handleTextChange,
  onCancelPress,
}: ScreenProps<Props>) {
  const dispatch = useDispatch();
  const insets = useSafeAreaInsets();
  const close = () => dismissSpecifiedModal(componentId);

  const send = (files: FileUploadData[]) => {
    dispatch(createPendingPosts(currentChannelId, { files }));
    void dispatch(sendGroupPosts());
    AppEventBus.emit("scroll-to-bottom", true);
    void close();
  };
  const openCommands = useGuardedPress(async () => {
    await close();
    showModal("CommandList", { handleTextChange, currentChannelId });
  });
  const takePhoto = useGuardedPress(async () => {
    const photo = await takePicture();
    if (photo) send(buildFilesForPreview([photo]));
  });
  const chooseFile = useGuardedPress(async () => {
    if (!(await hasStoragePermission())) return;
    const picked = await pickDocument().catch(() => null);
    const sendable = picked ? dispatch(keepSendable([picked], "文件")) : [];
    if (sendable.length) send(sendable.map(buildFileUploadData));
  });

  const renderButton = (label: string, icon: GlyphName, press: () => void) => (
    <Pressable accessibilityRole="button" accessibilityLabel={label} onPress={press} style={styles.entry}>
      <OptionLabel label={label} icon={icon} />
    </Pressable>
  );
  return (
    <View style={styles.page}>
      <Pressable
        accessibilityRole="button"
        accessibilityLabel="关闭"
        style={styles.outside}
        onPress={() => {
          onCancelPress?.();
          void close();
        }}
      />
      <View
        role="dialog"
        aria-modal
        aria-label="更多功能"
        style={[styles.panel, { paddingBottom: Math.max(40, insets.bottom) }]}
      >
        {renderButton("指令", "command", openCommands)}
        <PhotoLibraryButton
          style={styles.entry}
          createPostWithFiles={(images) => send(buildFilesForPreview(images))}
        >
          <OptionLabel label="照片" icon="pic" />
        </PhotoLibraryButton>
        {renderButton("拍摄", "shot", takePhoto)}
        {renderButton("文件", "file", chooseFile)}
      </View>
    </View>
  );
}

const OptionLabel = ({ label, icon }: { label: string; icon: GlyphName }) => (
  <>
    <View style={styles.tile}>
      <IconFont name={icon} size={22} color={ElementColors.fileTool} />
    </View>
    <Text aria-hidden selectable={false} style={styles.label}>
      {label}
    </Text>
  </>
);

const styles = StyleSheet.create({
  page: { flex: 1 },
  outside: { flex: 1 },
  panel: {
    flexDirection: "row",
    justifyContent: "space-evenly",
    paddingHorizontal: 12,
    paddingTop: 24,
    borderTopWidth: StyleSheet.hairlineWidth,
    borderTopColor: Colors.line,
    backgroundColor: Colors.surface,
  },
  entry: { alignItems: "center", gap: 11 },
  tile: {
    width: 44,
    height: 44,
    alignItems: "center",
    justifyContent: "center",
    borderRadius: 8,
    backgroundColor: Colors.panel,
  },
  label: { ...Type.body, color: Colors.textWeak },
});
