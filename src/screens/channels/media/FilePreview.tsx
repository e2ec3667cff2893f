import { useEffect, useRef, useState } from "react";
import { Platform, StyleSheet, View } from "react-native";

import { deleteFile, renameFile } from "@/actions/messaging/files/channelFiles";
import { loadDocument } from "@/actions/messaging/files/fileDownloader";
import { getFilePreviewUrl, getFileUrl } from "@/client/files";
import { isSvg, isVideo } from "@/common/files";
import { Colors, ElementColors, Type } from "@/constants/theme";
import { alert } from "@/navigation/alert";
import { askFor } from "@/navigation/askFor";
import { showModalOverCurrentContext, showOperateResult } from "@/navigation/helpers";
import { leave, type ScreenProps } from "@/navigation/nav";
import { DocumentView, type DocumentType } from "@/platform/documentView";
import { HAS_DOWNLOADS } from "@/platform/savedFiles";
import { Text } from "@/platform/text";
import { WebView } from "@/platform/webView";
import type { Id } from "@/records/common";
import type { FileInfo } from "@/records/messaging";
import { getAllFiles } from "@/store/files/selectors";
import { getConfig } from "@/store/general/selectors";
import { useDispatch, useSelector } from "@/store/hooks";
import { getPost } from "@/store/posts/selectors";
import { IconButton } from "@/ui/kit/buttons/IconButton";
import { useGuardedPress } from "@/ui/kit/buttons/useGuardedPress";
import type { OptionItem } from "@/ui/kit/dialogs/OptionsModal";
import { showToast } from "@/ui/kit/dialogs/showToast";
import { LoadFailed } from "@/ui/kit/pages/LoadFailed";
import { CenteredLoading } from "@/ui/kit/pages/Loading";
import { Page } from "@/ui/kit/pages/Page";
import { DownLoadManager, type DownLoadHandle } from "@/ui/media/DownLoadManager";
import { ProgressiveImage } from "@/ui/media/ProgressiveImage";
import { VideoPlayer } from "@/ui/media/VideoPlayer";

import { chooseViewer } from "./chooseViewer";
import { mayChangeFiles } from "./mayChangeFiles";
import { forwardItems } from "../forward/forwardItems";

interface Props {
  file: FileInfo;
  /** The post that contains the file. */
  postId?: number;
  channelId: Id;
  /** Whether the file was opened in a bundle. The channel does not contain this copy, so it cannot be changed there. */
  isQuoted?: boolean;
}

/** Shows one file of a channel, if the app can display its type, and a menu of actions for the file. */
export default function FilePreview(props: ScreenProps<Props>) {
  const { componentId, file: opened, postId, channelId, isQuoted = false } = props;
  const dispatch = useDispatch();
  const stored = useSelector((state) =>
    isQuoted
      ? opened
      : (((postId && getPost(state, postId)?.file) as FileInfo | undefined) ?? getAllFiles(state)[opened.id]),
  );
  const file = stored ?? opened;
  // A post keeps the entry of a deleted file, but the list of files does not.
  const isDeleted = postId ? file.status === "Deleted" : !stored;
  const isOperable = useSelector((state) => !isQuoted && mayChangeFiles(state, channelId));
  const downloadManager = useRef<DownLoadHandle>(null);
  const [isBarShown, showBar] = useState(true);

  // Shows the new name at once, because the event that updates the store may take a while.
  const [renamed, setRenamed] = useState<string>();
  const name = renamed ?? file.name;
  // The service returns the extension in lowercase, even when the name ends in uppercase.
  const extension = `.${file.extension ?? ""}`.toLowerCase();
  const ending = name.toLowerCase().endsWith(extension) ? name.slice(-extension.length) : "";
  const rename = () =>
    askFor(
      "EditItemScreen",
      {
        title: "修改文件名",
        value: name.slice(0, name.length - ending.length),
        check: (text) => (text.trim() ? "" : "请输入文件名"),
      },
      async (text) => {
        const next = text.trim() + ending;
        const { error } = await dispatch(renameFile(file.id, next));
        if (!error) setRenamed(next);
        alert(error ? "文件名修改失败" : "文件名修改成功");
        // After an error, the form stays open with the entered name, so that the user can try again.
        return !error;
      },
    );

  const remove = async () => {
    const { error } = await dispatch(deleteFile(file.id));
    void showOperateResult(!error, error ? "删除失败" : "成功删除");
    if (!error) leave(componentId);
  };
  const askToRemove = () =>
    alert("确定删除此文件吗？", "", [{ text: "取消" }, { text: "确定", onPress: () => void remove() }]);

  const startDownload = async (options: Parameters<DownLoadHandle["start"]>[0]) => {
    // `start` shows errors by itself.
    const path = await downloadManager.current?.start(options).catch(() => null);
    if (options.download && path) showToast(`文件存储到：${path}`);
  };

  const openMenu = useGuardedPress(() => {
    const items: (OptionItem | false)[] = [
      !isQuoted && { text: "转发", action: () => void dispatch(forwardItems(channelId, [file.id], "file")) },
      isOperable && { text: "修改文件名", action: () => void rename() },
      { text: "分享", action: () => void startDownload({ shareable: true }) },
      HAS_DOWNLOADS && { text: "下载", action: () => void startDownload({ download: true }) },
      isOperable && { text: "删除", textStyle: { color: ElementColors.deleteFile }, action: askToRemove },
    ];
    showModalOverCurrentContext("OptionsModal", { items: items.filter((item) => !!item) });
  });

  return (
    <Page
      title={name}
      hasBar={isBarShown || isDeleted}
      right={
        !isDeleted && (
          <IconButton
            iconName="function_"
            iconSize={24}
            iconColor={Colors.textWeak}
            accessibilityLabel="更多"
            onPress={openMenu}
          />
        )
      }
    >
      <View style={styles.content}>
        {isDeleted ? <LoadFailed text="文件已被删除" /> : <Viewer file={file} showBar={showBar} />}
      </View>
      <DownLoadManager ref={downloadManager} file={{ ...file, name }} />
    </Page>
  );
}

function Viewer({ file, showBar }: { file: FileInfo; showBar: (isShown: boolean) => void }) {
  const { FileURL, EnableFileCors } = useSelector(getConfig);
  const viewer = chooseViewer(file, {
    os: Platform.OS,
    fileUrl: getFileUrl(file.id),
    FileURL,
    EnableFileCors,
  });
  if (viewer?.kind === "page") return <PageOfFile uri={viewer.uri} />;
  if (viewer) return <LocalDocument file={file} type={viewer.type} />;
  if (isVideo(file)) return <VideoPlayer uri={getFileUrl(file.id)} onFullScreen={showBar} />;
  if (file.graphical) return <Picture file={file} />;
  return (
    <View style={styles.none}>
      <Text style={styles.noneText}>暂不支持预览该类型文件</Text>
    </View>
  );
}

function Picture({ file }: { file: FileInfo }) {
  const [isBroken, setBroken] = useState(false);
  return (
    <ProgressiveImage
      thumbnailUri={isSvg(file) ? getFileUrl(file.id) : getFilePreviewUrl(file.id)}
      accessibilityLabel={file.name}
      style={styles.viewer}
      onLoad={() => setBroken(false)}
      onError={() => setBroken(true)}
    >
      {isBroken && <LoadFailed />}
    </ProgressiveImage>
  );
}

function PageOfFile({ uri }: { uri: string }) {
  const [hasFailed, setFailed] = useState(false);
  if (hasFailed) return <LoadFailed onRetry={() => setFailed(false)} />;
  return <WebView uri={uri} style={styles.viewer} onFail={() => setFailed(true)} />;
}

/** Downloads the document before showing it, because only the app's own request is sent with the session. */
function LocalDocument({ file, type }: { file: FileInfo; type: DocumentType }) {
  const dispatch = useDispatch();
  const [uri, setUri] = useState<string | null>();
  const [isBroken, setBroken] = useState(false);
  const load = () => {
    dispatch(loadDocument(file)).then(setUri, () => setUri(null));
  };
  // eslint-disable-next-line react-hooks/exhaustive-deps -- a renamed file is not loaded again
  useEffect(load, [file.id]);
  const retry = () => {
    setUri(undefined);
    load();
  };
  if (isBroken) return <LoadFailed />;
  if (uri) return <DocumentView uri={uri} type={type} onFail={() => setBroken(true)} />;
  return uri === null ? <LoadFailed onRetry={retry} /> : <CenteredLoading />;
}

const styles = StyleSheet.create({
  content: { flex: 1 },
  viewer: { flex: 1 },
  none: { flex: 1, alignItems: "center", justifyContent: "center" },
  noneText: { ...Type.row, fontSize: 18, color: Colors.hint },
});
