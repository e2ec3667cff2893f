import { useCallback, useEffect, useState } from "react";
import { useWindowDimensions, type ListRenderItem } from "react-native";

import { loadTaskPathsIfNeed } from "@/actions/work/tasks";
import { showOperateResult } from "@/navigation/helpers";
import type { Id } from "@/records/common";
import { isSameArray } from "@/store/dataHelpers";
import { useDispatch, useSelector } from "@/store/hooks";
import { PagedList } from "@/ui/kit/pages/PagedList";
import { useLoadMissing } from "@/ui/kit/pages/useLoadMissing";
import { useStoredPages } from "@/ui/kit/pages/useStoredPages";

import { CHANNEL_ROW_HEIGHT, ChannelListItem } from "./ChannelListItem";
import {
  getIdsWithoutPath,
  isFullyLoaded,
  loadNextPage,
  loadRowMembers,
  type ChannelList,
} from "./channelLists";

/** One list of the message tab, loaded page by page as it is scrolled. */
export function PostChannelList({ list }: { list: ChannelList }) {
  const dispatch = useDispatch();
  const channelIds = useSelector(list.getIds);
  const hasEnded = useSelector((state) => isFullyLoaded(state, list));
  const [activeRow, setActiveRow] = useState<Id>("");
  const fillingCount = useWindowDimensions().height / CHANNEL_ROW_HEIGHT;
  const pages = useStoredPages(channelIds, () => dispatch(loadNextPage(list)), hasEnded, fillingCount);

  // An effect does not run after the list has unmounted. This matters when the user switches to another company, which
  // makes a pending request fail.
  useEffect(() => {
    if (pages.hasFailed) void showOperateResult(false, "获取消息列表失败");
  }, [pages.hasFailed]);
  const idsWithoutPath = useSelector((state) => getIdsWithoutPath(state, list), isSameArray);
  const loadPaths = () => dispatch(loadTaskPathsIfNeed(idsWithoutPath));
  useLoadMissing(idsWithoutPath.length > 0, loadPaths, idsWithoutPath);
  useEffect(() => dispatch(loadRowMembers(list)), [dispatch, list, channelIds?.length, idsWithoutPath]);

  const renderRow: ListRenderItem<Id> = useCallback(
    ({ item }) => (
      <ChannelListItem channelId={item} swipeActive={item === activeRow} updatePressActive={setActiveRow} />
    ),
    [activeRow],
  );
  return (
    <PagedList pages={pages} keyExtractor={getKey} renderItem={renderRow} getItemLayout={getRowLayout} />
  );
}

const getKey = (id: Id) => id;
const getRowLayout = (_: unknown, index: number) => ({
  index,
  length: CHANNEL_ROW_HEIGHT,
  offset: CHANNEL_ROW_HEIGHT * index,
});
