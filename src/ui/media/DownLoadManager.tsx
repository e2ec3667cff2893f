import { useEffect, useImperativeHandle, useRef, type Ref } from "react";
import { StyleSheet, View } from "react-native";
import { useSafeAreaInsets } from "react-native-safe-area-context";

import { copyWithName } from "@/actions/messaging/files/copyWithName";
import { FileDownloader } from "@/actions/messaging/files/fileDownloader";
import { Colors, DefaultTheme, Type } from "@/constants/theme";
import { shareFile } from "@/platform/share";
import { Text } from "@/platform/text";
import type { FileInfo } from "@/records/messaging";
import { useDispatch, useSelector } from "@/store/hooks";
import { getFileDownloadProgress } from "@/store/views/selectors";

import { ProgressBar } from "./ProgressBar";

export interface DownLoadHandle {
  /**
   * Downloads the file, then offers it to other apps (`shareable`) or saves it where the user can find it (`download`).
   * Resolves to the file's path, or to null when a previous call is still running or when the system itself shows where
   * the file went.
   */
  start(options: { shareable?: boolean; download?: boolean }): Promise<string | null>;
}

/** A panel across the bottom of a screen that shows the download progress of the screen's file. */
export function DownLoadManager({ ref, file }: { ref?: Ref<DownLoadHandle>; file: FileInfo }) {
  const dispatch = useDispatch();
  const insets = useSafeAreaInsets();
  const progress = useSelector((state) => getFileDownloadProgress(state, file.id));
  const isBusy = useRef(false);
  const isShown = useRef(true);
  useEffect(() => {
    isShown.current = true;
    return () => void (isShown.current = false);
  }, []);

  useImperativeHandle(ref, () => ({
    async start({ shareable = false, download = false }) {
      if (isBusy.current) return null;
      isBusy.current = true;
      try {
        const { path } = await dispatch(FileDownloader.cache({ file, toDownloadPath: download }));
        if (path && shareable && isShown.current) {
          const { name, mime_type } = file;
          // Closing the share sheet without sharing is not an error.
          void shareFile(await copyWithName(path, name, mime_type), name, mime_type).catch(() => {});
        }
        return path;
      } finally {
        isBusy.current = false;
      }
    },
  }));

  if (progress === null) return null;
  const sides = { paddingLeft: insets.left + 16, paddingRight: insets.right + 16 };
  return (
    <View style={[styles.panel, sides]}>
      <Text numberOfLines={1} ellipsizeMode="middle" style={styles.name}>
        {file.name}
      </Text>
      <ProgressBar color={DefaultTheme.QELColor} progress={progress} />
    </View>
  );
}

const styles = StyleSheet.create({
  panel: {
    position: "absolute",
    left: 0,
    right: 0,
    bottom: 0,
    height: 99,
    justifyContent: "center",
    gap: 16,
    backgroundColor: Colors.surface,
  },
  name: { ...Type.row, fontSize: 16, fontWeight: "600" },
});
