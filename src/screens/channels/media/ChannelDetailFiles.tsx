import { useCallback, useMemo, useState } from "react";
import { Pressable, StyleSheet, View } from "react-native";

import { Colors, Type } from "@/constants/theme";
import { showModal } from "@/navigation/helpers";
import type { ScreenProps } from "@/navigation/nav";
import { LegendList, type LegendListRenderItemProps } from "@/platform/list";
import { Text } from "@/platform/text";
import type { Id } from "@/records/common";
import type { FileInfo } from "@/records/messaging";
import { getFileIdsInChannel, makeGetFileByIds } from "@/store/files/selectors";
import { useSelector } from "@/store/hooks";
import { SearchBar } from "@/ui/kit/bars/SearchBar";
import { useGuardedPress } from "@/ui/kit/buttons/useGuardedPress";
import { askOption } from "@/ui/kit/dialogs/askOption";
import { IconFont } from "@/ui/kit/icons/IconFont";
import { LoadFailed } from "@/ui/kit/pages/LoadFailed";
import { CenteredLoading } from "@/ui/kit/pages/Loading";
import { Page } from "@/ui/kit/pages/Page";

import { FILE_ROW_HEIGHT, FileRow } from "./FileRow";
import { findFiles, type FileOrder } from "./findFiles";
import { useAllFiles } from "./useAllFiles";

const orders = { 时间排序: "time", 名称排序: "name" } as const;

/** Lists all files of a channel, with search and sorting. */
export default function ChannelDetailFiles({ channelId }: ScreenProps<{ channelId: Id }>) {
  const { isComplete, hasFailed, retry } = useAllFiles(channelId);
  const [getFiles] = useState(makeGetFileByIds);
  const files = useSelector((state) => getFiles(state, getFileIdsInChannel(state, channelId)));
  const [order, setOrder] = useState<FileOrder>("time");
  const [text, setText] = useState("");
  const [isSearching, setSearching] = useState(false);
  const found = useMemo(() => findFiles(files, text.trim(), order), [files, text, order]);

  const startSearch = useGuardedPress(() => setSearching(true));
  const cancelSearch = () => {
    setText("");
    setSearching(false);
  };
  const chooseOrder = useGuardedPress(async () => {
    const chosen = await askOption(orders);
    if (chosen) setOrder(chosen);
  });
  const open = useGuardedPress((file: FileInfo) => showModal("FilePreview", { file, channelId }));
  const renderRow = useCallback(
    ({ item }: LegendListRenderItemProps<FileInfo>) => <FileRow item={item} pressFunc={open} />,
    [open],
  );

  return (
    <Page title="文件">
      <SearchBar
        active={isSearching}
        value={text}
        onActive={startSearch}
        onChangeText={setText}
        onDelete={() => setText("")}
        onCancelButtonPress={cancelSearch}
        marginTop={8}
        marginBottom={8}
      />
      {found.length > 0 ? (
        <>
          <Pressable accessibilityRole="button" onPress={chooseOrder} style={styles.order}>
            <Text style={Type.small}>{order === "time" ? "时间排序" : "名称排序"}</Text>
            <IconFont name="choice" size={15} color={Colors.hint} style={styles.turned} />
          </Pressable>
          <LegendList
            data={found}
            keyExtractor={getKey}
            renderItem={renderRow}
            getFixedItemSize={getHeight}
            recycleItems
            keyboardShouldPersistTaps="handled"
            style={styles.list}
          />
        </>
      ) : isComplete ? (
        <Text style={styles.empty}>暂无文件</Text>
      ) : (
        <View style={styles.list}>{hasFailed ? <LoadFailed onRetry={retry} /> : <CenteredLoading />}</View>
      )}
    </Page>
  );
}

const getKey = (file: FileInfo) => String(file.id);
const getHeight = () => FILE_ROW_HEIGHT;

const styles = StyleSheet.create({
  order: { flexDirection: "row", alignItems: "center", gap: 4, paddingHorizontal: 16, paddingVertical: 8 },
  turned: { transform: [{ rotate: "90deg" }] },
  list: { flex: 1 },
  empty: { ...Type.row, fontWeight: "bold", marginTop: 32, textAlign: "center", color: Colors.inactive },
});
