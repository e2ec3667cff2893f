import { useCallback, useEffect, useState } from "react";
import { FlatList, type ListRenderItem } from "react-native";
import { useDispatch, useSelector } from "react-redux";
import { Channels } from "@/constants/domain";
import { showOperateResult } from "@/navigation/helpers";
import type { Id } from "@/records/common";
import type { Dispatch } from "@/store/types";
import { LoadFailed } from "@/ui/kit/LoadFailed";
import { CenteredLoading } from "@/ui/kit/Loading";
import { NoDataPlaceholder } from "@/ui/kit/NoDataPlaceholder";
import { useLoader } from "@/ui/kit/useLoader";
import { useReconnected } from "@/ui/kit/useReconnected";
import { CHANNEL_ROW_HEIGHT, ChannelListItem } from "./ChannelListItem";
import { loadNextPage, loadRowDetails, type ChannelList } from "./channelLists";

/** One list of the message tab, loaded page by page as it is scrolled. */
export function PostChannelList({ list }: { list: ChannelList }) {
  const dispatch = useDispatch<Dispatch>();
  const channelIds = useSelector(list.getIds);
  const hasEnded = useSelector(list.getEnd);
  const [activeRow, setActiveRow] = useState<Id>("");

  const count = channelIds?.length ?? 0;
  const isMissing = !count && !hasEnded;
  /** The first page shows together with its summaries. */
  const [isFirstPage, setFirstPage] = useState(isMissing);
  const [hasFailed, setFailed] = useState(false);
  const pages = useLoader(async () => {
    const { error } = await dispatch(loadNextPage(list));
    setFailed(!!error);
    setFirstPage(false);
    return !error;
  });
  const retry = () => {
    setFailed(false);
    pages.hurry();
  };
  // Not told after the list was left: a switch to another company ends the load too.
  useEffect(() => {
    if (hasFailed) void showOperateResult(false, "获取消息列表失败");
  }, [hasFailed]);

  // The list itself asks for more only when it is scrolled, which a short one cannot be.
  const isShort = !hasEnded && count < Channels.ChannelsPage.SIZE;
  useEffect(() => {
    if (isShort) pages.start();
  }, [isShort, pages]);
  useEffect(() => dispatch(loadRowDetails(list)), [dispatch, list, count]);
  useReconnected(() => dispatch(loadRowDetails(list)));

  const renderRow: ListRenderItem<Id> = useCallback(
    ({ item }) => (
      <ChannelListItem channelId={item} swipeActive={item === activeRow} updatePressActive={setActiveRow} />
    ),
    [activeRow],
  );

  if (isMissing && hasFailed) return <LoadFailed onRetry={retry} />;
  if (isMissing || isFirstPage) return <CenteredLoading />;
  if (!count) return <NoDataPlaceholder />;
  return (
    <FlatList
      data={channelIds}
      keyExtractor={getKey}
      renderItem={renderRow}
      getItemLayout={getRowLayout}
      initialNumToRender={12}
      windowSize={5}
      onEndReachedThreshold={5}
      onEndReached={pages.start}
    />
  );
}

const getKey = (id: Id) => id;
const getRowLayout = (_: unknown, index: number) => ({
  index,
  length: CHANNEL_ROW_HEIGHT,
  offset: CHANNEL_ROW_HEIGHT * index,
});
