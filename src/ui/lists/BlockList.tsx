import { useMemo, type ComponentType, type ReactElement } from "react";
import { StyleSheet, View } from "react-native";

import { Colors, Type } from "@/constants/theme";
import { LegendList, type LegendListRenderItemProps } from "@/platform/list";
import { Text } from "@/platform/text";

interface Row {
  key: string;
}

/** A group of rows with an optional title. */
export interface Block<R extends Row> {
  title?: string;
  rows: R[];
}

type Item<R> =
  | { kind: "gap"; key: string }
  | { kind: "title"; key: string; text: string }
  | { kind: "row"; key: string; row: R; isLast: boolean };

interface Props<R extends Row, Shared extends object> {
  /** A block with neither a title nor rows is left out. */
  blocks: Block<R>[];
  /** Wrap this in `memo`, so that a row is rendered again only when the row itself or a value in `shared` changes. */
  row: ComponentType<{ row: R; isLast: boolean } & Shared>;
  shared: Shared;
  rowHeight: (row: R) => number;
  header?: ReactElement | null;
  footer?: ReactElement | null;
}

/** A long list that is divided into a few blocks, such as a department with its people. */
export function BlockList<R extends Row, Shared extends object>({
  blocks,
  row: Line,
  shared,
  rowHeight,
  header,
  footer,
}: Props<R, Shared>) {
  const items = useMemo(() => toItems(blocks), [blocks]);
  const draw = ({ item }: LegendListRenderItemProps<Item<R>>) => {
    if (item.kind === "gap") return <Gap />;
    if (item.kind === "title") return <Text style={styles.title}>{item.text}</Text>;
    return <Line row={item.row} isLast={item.isLast} {...shared} />;
  };
  return (
    <LegendList
      data={items}
      extraData={shared}
      keyExtractor={getKey}
      getItemType={getKind}
      getFixedItemSize={(item) =>
        item.kind === "row" ? rowHeight(item.row) : item.kind === "title" ? TITLE_HEIGHT : GAP_HEIGHT
      }
      drawDistance={500}
      recycleItems
      renderItem={draw}
      ListHeaderComponent={header}
      ListFooterComponent={footer}
      showsVerticalScrollIndicator={false}
      style={styles.list}
    />
  );
}

/** The space between two blocks. */
export const Gap = () => <View style={styles.gap} />;

function toItems<R extends Row>(blocks: Block<R>[]): Item<R>[] {
  return blocks
    .filter(({ title, rows }) => title || rows.length)
    .flatMap(({ title, rows }, i): Item<R>[] => [
      ...(i ? [{ kind: "gap" as const, key: `gap${i}` }] : []),
      ...(title ? [{ kind: "title" as const, key: title, text: title }] : []),
      ...rows.map((row) => ({ kind: "row" as const, key: row.key, row, isLast: row === rows.at(-1) })),
    ]);
}

const GAP_HEIGHT = 8;
const TITLE_HEIGHT = 40;
const getKey = ({ key }: { key: string }) => key;
const getKind = ({ kind }: { kind: string }) => kind;

const styles = StyleSheet.create({
  list: { flex: 1 },
  gap: { height: GAP_HEIGHT, backgroundColor: Colors.panel },
  title: {
    ...Type.note,
    height: TITLE_HEIGHT,
    lineHeight: TITLE_HEIGHT,
    paddingHorizontal: 16,
  },
});
