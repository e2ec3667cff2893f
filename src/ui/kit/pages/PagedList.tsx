import { useCallback, useMemo } from "react";
import {
  FlatList,
  StyleSheet,
  type FlatListProps,
  type ListRenderItem,
  type ListRenderItemInfo,
  type ListViewToken,
} from "react-native";

import { useStableCallback } from "@/common/useStableCallback";
import { uniqueRecords } from "@/store/dataHelpers";

import { getPagingProps } from "./getPagingProps";
import { LoadFailed } from "./LoadFailed";
import { CenteredLoading } from "./Loading";
import { NoDataPlaceholder } from "./NoDataPlaceholder";
import { useMoreAfterKnownPage } from "./useMoreAfterKnownPage";
import { RowBoundary } from "../rows/RowBoundary";

/** The state of a list that is loaded page by page, as returned by `useStoredPages` and `usePages`. */
export interface PagesView<T> {
  /** Null until the first page has loaded. */
  items: readonly T[] | null;
  hasFailed: boolean;
  /** Whether a later page has failed and is not retried automatically. */
  isStuck?: boolean;
  more: () => void;
  retry: () => void;
}

interface Props<T> extends Omit<
  FlatListProps<T>,
  "data" | "renderItem" | "onEndReached" | "onViewableItemsChanged"
> {
  pages: PagesView<T>;
  renderItem: ListRenderItem<T>;
  /** Names the data in the placeholder for an empty list. */
  emptyText?: string;
  /** Called with the visible items whenever they change. */
  onVisible?: (items: T[]) => void;
}

/** A list that loads more pages as the user scrolls. */
export function PagedList<T>(props: Props<T>) {
  const { pages, renderItem, emptyText, onVisible, contentContainerStyle, ...list } = props;
  const { items, hasFailed, retry } = pages;
  const { keyExtractor } = list;
  const data = useMemo(
    () => items && (keyExtractor ? uniqueRecords(items, keyExtractor) : items),
    [items, keyExtractor],
  );
  useMoreAfterKnownPage(pages, data?.length ?? 0);
  // `FlatList` does not allow `onViewableItemsChanged` to change between renders.
  const report = useStableCallback(({ viewableItems }: { viewableItems: ListViewToken[] }) =>
    onVisible?.(viewableItems.map(({ item }) => item as T)),
  );
  const renderRow = useCallback(
    (row: ListRenderItemInfo<T>) => (
      <RowBoundary record={row.item}>
        <Row row={row} render={renderItem} />
      </RowBoundary>
    ),
    [renderItem],
  );

  if (!data) return hasFailed ? <LoadFailed onRetry={retry} /> : <CenteredLoading />;
  return (
    <FlatList
      data={data}
      renderItem={renderRow}
      initialNumToRender={12}
      windowSize={5}
      onEndReachedThreshold={5}
      {...getPagingProps(pages)}
      onViewableItemsChanged={report}
      ListEmptyComponent={<NoDataPlaceholder value={emptyText} />}
      contentContainerStyle={[!data.length && styles.empty, contentContainerStyle]}
      {...list}
    />
  );
}

/** Calls `renderItem` inside the error boundary, so that an error breaks only its own row. */
const Row = <T,>({ row, render }: { row: ListRenderItemInfo<T>; render: ListRenderItem<T> }) => render(row);

const styles = StyleSheet.create({ empty: { flexGrow: 1 } });
