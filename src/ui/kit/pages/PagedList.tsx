import { useLayoutEffect, useRef, useState } from "react";
import { FlatList, StyleSheet, type FlatListProps, type ViewToken } from "react-native";

import { LoadFailed } from "./LoadFailed";
import { CenteredLoading } from "./Loading";
import { NoDataPlaceholder } from "./NoDataPlaceholder";

/** What `useStoredPages` and `usePages` tell of a list that comes page by page. */
export interface PagesView<T> {
  /** Null until the first page has come. */
  items: readonly T[] | null;
  hasFailed: boolean;
  more: () => void;
  retry: () => void;
}

interface Props<T> extends Omit<FlatListProps<T>, "data" | "onEndReached" | "onViewableItemsChanged"> {
  pages: PagesView<T>;
  /** What there is none of in an empty list. */
  emptyText?: string;
  /** Hears what is in view, whenever that changes. */
  onVisible?: (items: T[]) => void;
}

/** A list that loads as it is scrolled. */
export function PagedList<T>({ pages, emptyText, onVisible, contentContainerStyle, ...list }: Props<T>) {
  const { items, hasFailed, more, retry } = pages;
  const latest = useRef(onVisible);
  useLayoutEffect(() => void (latest.current = onVisible));
  // The list takes one function for good.
  const [report] = useState(() => ({ viewableItems }: { viewableItems: ViewToken<T>[] }) => {
    latest.current?.(viewableItems.map(({ item }) => item));
  });

  if (!items) return hasFailed ? <LoadFailed onRetry={retry} /> : <CenteredLoading />;
  return (
    <FlatList
      data={items}
      initialNumToRender={12}
      windowSize={5}
      onEndReachedThreshold={5}
      onEndReached={more}
      onViewableItemsChanged={report}
      ListEmptyComponent={<NoDataPlaceholder value={emptyText} />}
      contentContainerStyle={[!items.length && styles.empty, contentContainerStyle]}
      {...list}
    />
  );
}

const styles = StyleSheet.create({ empty: { flexGrow: 1 } });
