import { useCallback } from "react";
import {
  FlatList,
  StyleSheet,
  type FlatListProps,
  type ListRenderItem,
  type ListRenderItemInfo,
  type ListViewToken,
} from "react-native";

import { useStableCallback } from "@/common/useStableCallback";

import { getPagingProps } from "./getPagingProps";
import { LoadFailed } from "./LoadFailed";
import { CenteredLoading } from "./Loading";
import { NoDataPlaceholder } from "./NoDataPlaceholder";
import { RowBoundary } from "../rows/RowBoundary";

/** What `useStoredPages` and `usePages` tell of a list that comes page by page. */
export interface PagesView<T> {
  /** Null until the first page has come. */
  items: readonly T[] | null;
  hasFailed: boolean;
  /** A later page has failed and is not repeated by itself. */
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
  /** What there is none of in an empty list. */
  emptyText?: string;
  /** Hears what is in view, whenever that changes. */
  onVisible?: (items: T[]) => void;
}

/** A list that loads as it is scrolled. */
export function PagedList<T>(props: Props<T>) {
  const { pages, renderItem, emptyText, onVisible, contentContainerStyle, ...list } = props;
  const { items, hasFailed, retry } = pages;
  // The list takes one function for good.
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

  if (!items) return hasFailed ? <LoadFailed onRetry={retry} /> : <CenteredLoading />;
  return (
    <FlatList
      data={items}
      renderItem={renderRow}
      initialNumToRender={12}
      windowSize={5}
      onEndReachedThreshold={5}
      {...getPagingProps(pages)}
      onViewableItemsChanged={report}
      ListEmptyComponent={<NoDataPlaceholder value={emptyText} />}
      contentContainerStyle={[!items.length && styles.empty, contentContainerStyle]}
      {...list}
    />
  );
}

/** Drawn inside its boundary, so that a row function that throws breaks its own row only. */
const Row = <T,>({ row, render }: { row: ListRenderItemInfo<T>; render: ListRenderItem<T> }) => render(row);

const styles = StyleSheet.create({ empty: { flexGrow: 1 } });
