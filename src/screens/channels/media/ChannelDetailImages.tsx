import { useCallback, useEffect, useMemo, useState } from "react";
import { StyleSheet, View } from "react-native";

import { deleteImages, getImagesInChannel } from "@/actions/messaging/files/channelFiles";
import type { Result } from "@/common/result";
import { Colors, ElementColors, Type } from "@/constants/theme";
import { useScreenSize } from "@/navigation/column";
import { showModalOverCurrentContext } from "@/navigation/helpers";
import type { ScreenProps } from "@/navigation/nav";
import { useBackOverride } from "@/navigation/useBackOverride";
import { LegendList, type LegendListRenderItemProps } from "@/platform/list";
import { Text } from "@/platform/text";
import type { Id } from "@/records/common";
import type { FileInfo } from "@/records/messaging";
import { getAllFiles, getImageIdsInChannel, makeGetFileByIds } from "@/store/files/selectors";
import { useDispatch, useSelector } from "@/store/hooks";
import type { Thunk } from "@/store/types";
import { ClickableText } from "@/ui/kit/buttons/ClickableText";
import { IconButton } from "@/ui/kit/buttons/IconButton";
import { useGuardedPress } from "@/ui/kit/buttons/useGuardedPress";
import type { GlyphName } from "@/ui/kit/icons/IconFont";
import { getPagingProps } from "@/ui/kit/pages/getPagingProps";
import { Loading } from "@/ui/kit/pages/Loading";
import { LoadState } from "@/ui/kit/pages/LoadState";
import { Page } from "@/ui/kit/pages/Page";
import { useLoad } from "@/ui/kit/pages/useLoad";
import { ProgressBar } from "@/ui/media/ProgressBar";

import { makeImageRows, type ImageRow } from "./imageRows";
import { ImageTile } from "./ImageTile";
import { mayChangeFiles } from "./mayChangeFiles";
import { useImageSelection } from "./useImageSelection";

const PAGE = 28;
const HEADING_HEIGHT = 32;
const LARGEST_TILE = 103.25;

/** Loads the images that were added after `newest`, which is the newest image in the store when the screen opens. */
const loadNewest =
  (channelId: Id, newest = Infinity): Thunk<Promise<Result<FileInfo[]>>> =>
  async (dispatch) => {
    const loaded: number[] = [];
    for (;;) {
      const result = await dispatch(getImagesInChannel(channelId, loaded.at(-1) ?? 0, PAGE));
      // The loaded images are removed again, because the user could not see the gap between them and the older ones.
      if (result.error) dispatch(deleteImages(channelId, loaded));
      const last = result.data?.at(-1);
      if (!last || last.id <= newest) return result;
      loaded.push(...result.data!.map(({ id }) => id));
    }
  };

/**
 * Loads the page before the oldest image. That image is looked up in the store, because the list calls this while it is
 * still rendering. For images that a visitor has seen earlier, the store may only hold the ids.
 */
const loadOlder =
  (channelId: Id): Thunk<Promise<Result<FileInfo[]>>> =>
  (dispatch, getState) => {
    const files = getAllFiles(getState());
    const oldest = getImageIdsInChannel(getState(), channelId)?.findLast((id) => files[id]);
    return dispatch(getImagesInChannel(channelId, oldest ?? 0, PAGE));
  };

/** All pictures and videos of a channel. */
export default function ChannelDetailImages({ channelId, componentId }: ScreenProps<{ channelId: Id }>) {
  const dispatch = useDispatch();
  const [getFiles] = useState(makeGetFileByIds);
  const images = useSelector((state) => getFiles(state, getImageIdsInChannel(state, channelId)));
  const isOperable = useSelector((state) => mayChangeFiles(state, channelId));
  const [newest] = useState(images[0]?.id);
  const load = useLoad(() => dispatch(loadNewest(channelId, newest)));
  const { loader } = load;
  useEffect(() => loader.start(), [loader]);
  const older = useLoad(() => dispatch(loadOlder(channelId)));

  const { width, height } = useScreenSize();
  const tileSize = Math.min(LARGEST_TILE, width / 4);
  const columns = Math.max(4, Math.floor(width / LARGEST_TILE));
  const rows = useMemo(() => makeImageRows(images, columns), [images, columns]);
  // The list requests more only after its end has been out of view, so a short list is extended here.
  const isShort = rows.length * tileSize < 2 * height;
  useEffect(() => {
    if (isShort && images.length) older.loader.start();
  }, [isShort, images.length, older.loader]);
  const selection = useImageSelection(channelId, images);
  const { checked, toggle, progress } = selection;
  useBackOverride(componentId, !!checked && selection.toggleMode);

  const open = useGuardedPress((file: FileInfo) =>
    showModalOverCurrentContext("GraphicalPreview", { fileId: file.id, fromChannelDetail: true, channelId }),
  );
  const renderRow = useCallback(
    ({ item }: LegendListRenderItemProps<ImageRow>) =>
      item.kind === "heading" ? (
        <Text style={styles.heading}>{item.text}</Text>
      ) : (
        <View style={styles.row}>
          {item.images.map((file, index) => (
            <ImageTile
              // The position is the key, because tiles are recycled for other images during scrolling.
              key={index}
              file={file}
              size={tileSize}
              isChecked={checked?.includes(file.id)}
              open={open}
              toggle={toggle}
            />
          ))}
        </View>
      ),
    [tileSize, checked, open, toggle],
  );

  const renderTool = (iconName: GlyphName, label: string, press: () => void) => (
    <IconButton
      iconName={iconName}
      iconSize={24}
      iconColor={ElementColors.fileTool}
      accessibilityLabel={label}
      onPress={press}
    />
  );
  return (
    <Page
      title="图片及视频"
      right={
        images.length > 0 && (
          <ClickableText clickable text={checked ? "取消" : "选择"} pressFunc={selection.toggleMode} />
        )
      }
    >
      {images.length > 0 ? (
        <LegendList
          data={rows}
          extraData={renderRow}
          keyExtractor={getKey}
          renderItem={renderRow}
          getItemType={getKind}
          getFixedItemSize={({ kind }) => (kind === "heading" ? HEADING_HEIGHT : tileSize)}
          recycleItems
          drawDistance={250}
          onEndReachedThreshold={0.3}
          {...getPagingProps({
            isStuck: older.status === "failed",
            more: older.loader.start,
            retry: older.retry,
          })}
          style={styles.list}
        />
      ) : load.status === "loaded" ? (
        <Text style={styles.empty}>暂无图片视频</Text>
      ) : (
        <LoadState load={load} />
      )}
      {progress !== null && <ProgressBar color={Colors.primary} progress={progress} />}
      {!!checked?.length && progress === null && (
        <View style={styles.tools}>
          {renderTool("picture_forwarding", "转发", selection.forward)}
          {isOperable && renderTool("delete_", "删除", selection.askToDelete)}
          {renderTool("download", "保存", selection.save)}
        </View>
      )}
      {progress !== null && (
        <View style={styles.cover}>
          <View style={styles.saving}>
            <View style={styles.spinner}>
              <Loading color={Colors.onFill} />
            </View>
            <Text style={styles.savingText}>图片保存中</Text>
          </View>
        </View>
      )}
    </Page>
  );
}

const getKey = (row: ImageRow) => row.key;
const getKind = (row: ImageRow) => row.kind;

const styles = StyleSheet.create({
  list: { flex: 1 },
  heading: { ...Type.row, fontSize: 16, height: HEADING_HEIGHT, lineHeight: HEADING_HEIGHT, paddingLeft: 12 },
  row: { flexDirection: "row" },
  empty: { ...Type.row, fontWeight: "bold", marginTop: 32, textAlign: "center", color: Colors.inactive },
  tools: {
    height: 50,
    flexDirection: "row",
    alignItems: "center",
    justifyContent: "space-evenly",
    borderTopWidth: StyleSheet.hairlineWidth,
    borderTopColor: Colors.line,
    backgroundColor: Colors.surface,
  },
  cover: {
    position: "absolute",
    top: 0,
    right: 0,
    bottom: 0,
    left: 0,
    alignItems: "center",
    justifyContent: "center",
  },
  saving: {
    width: 120,
    height: 120,
    borderRadius: 10,
    alignItems: "center",
    justifyContent: "center",
    gap: 12,
    backgroundColor: ElementColors.savingBox,
  },
  spinner: { height: 40 },
  savingText: { fontSize: 15, color: Colors.onFill },
});
