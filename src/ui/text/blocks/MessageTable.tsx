import { LinearGradient } from "expo-linear-gradient";
import { useState, type ReactNode } from "react";
import {
  Pressable,
  StyleSheet,
  useWindowDimensions,
  View,
  type StyleProp,
  type TextStyle,
} from "react-native";

import { Colors } from "@/constants/theme";
import { useIntl } from "@/i18n/IntlProvider";
import { goToAssignScreen } from "@/navigation/helpers";
import { IS_TABLET } from "@/platform/deviceInfo";
import { Text } from "@/platform/text";
import { CircleButton } from "@/ui/kit/buttons/CircleButton";
import { useGuardedPress } from "@/ui/kit/buttons/useGuardedPress";
import { IconFont } from "@/ui/kit/icons/IconFont";

import type { TableCellNode, TableRowNode } from "./nodes";
import { getFades, getPreviewLimit, getTableLayout, PREVIEW_HEIGHT, SHADE_SIZE } from "./sizes";

interface Props {
  numColumns: number;
  rows: readonly TableRowNode[];
  textStyle: StyleProp<TextStyle>;
  /** Renders the content of a cell. */
  renderLine: (nodes: TableCellNode["children"]) => ReactNode;
}

/** The upper left part of a table. A tap opens the whole table. */
export function MessageTable({ numColumns, rows, textStyle, renderLine }: Props) {
  const { formatMessage } = useIntl();
  const window = useWindowDimensions();
  const [firstWidth] = useState(window.width);
  const [width, setWidth] = useState(0);
  const [height, setHeight] = useState(0);

  /** Renders all rows, the first one highlighted. With a `limit`, renders at most that many rows and cells per row. */
  const renderTableRows = (limit?: number) =>
    rows.slice(0, limit).map(({ children }, at, shown) => (
      <MessageTableRow key={at} isFirstRow={!limit && at === 0} isLastRow={at === shown.length - 1}>
        {children.slice(0, limit).map((cell, column, { length }) => (
          <MessageTableCell key={column} isLastCell={column === length - 1}>
            <Text style={[textStyle, { textAlign: cell.align || "left" }]}>{renderLine(cell.children)}</Text>
          </MessageTableCell>
        ))}
      </MessageTableRow>
    ));

  const open = useGuardedPress(() => {
    const { width: tableWidth, fills: renderAsFlex } = getTableLayout(numColumns, true, window, IS_TABLET);
    const boxWidth = renderAsFlex ? "100%" : tableWidth;
    const renderRows = () => <View style={[styles.table, { width: boxWidth }]}>{renderTableRows()}</View>;
    goToAssignScreen("Table", { renderRows, tableWidth, renderAsFlex });
  });

  const table = getTableLayout(numColumns, false, window, IS_TABLET);
  const boxWidth = table.fills ? "100%" : table.width;
  const fades = getFades(numColumns, table, { width, height });
  return (
    <View style={styles.room} onLayout={({ nativeEvent }) => setWidth(nativeEvent.layout.width)}>
      <View style={styles.window}>
        <Pressable
          accessible={false}
          tabIndex={-1}
          onPress={open}
          onLayout={({ nativeEvent }) => setHeight(nativeEvent.layout.height)}
          style={[styles.table, { width: boxWidth }]}
        >
          {renderTableRows(getPreviewLimit(window.width, firstWidth))}
        </Pressable>
        {fades.right && (
          <LinearGradient
            colors={shade}
            start={{ x: 0, y: 0 }}
            end={{ x: 1, y: 0 }}
            style={[styles.right, { left: fades.left }]}
          />
        )}
        {fades.bottom && <LinearGradient colors={shade} style={[styles.bottom, { width: boxWidth }]} />}
      </View>
      {width > 0 && (
        <CircleButton
          accessibilityLabel={formatMessage({ id: "mobile.routes.table", defaultMessage: "Table" })}
          diameter={34}
          onPress={open}
          extraStyles={[styles.expand, { left: fades.left }]}
        >
          <IconFont name="expand" size={16} color={Colors.link} />
        </CircleButton>
      )}
    </View>
  );
}

interface RowProps {
  isFirstRow: boolean;
  isLastRow: boolean;
  children: ReactNode;
}

const MessageTableRow = ({ isFirstRow, isLastRow, children }: RowProps) => (
  <View style={[styles.row, isFirstRow && styles.firstRow, !isLastRow && styles.rowLine]}>{children}</View>
);

const MessageTableCell = ({ isLastCell, children }: { isLastCell: boolean; children: ReactNode }) => (
  <View style={[styles.cell, !isLastCell && styles.cellLine]}>{children}</View>
);

const line = `${Colors.text}33`;
const shade = [`${Colors.text}00`, `${Colors.text}1A`] as const;

const styles = StyleSheet.create({
  // The button extends beyond the table's edge, but must stay inside the message bubble.
  room: { marginRight: 2 },
  window: { maxHeight: PREVIEW_HEIGHT, overflow: "hidden" },
  table: { borderWidth: 1, borderColor: line },
  row: { flexDirection: "row" },
  firstRow: { backgroundColor: `${Colors.text}1A` },
  rowLine: { borderBottomWidth: 1, borderBottomColor: line },
  cell: { flex: 1, minWidth: 0, padding: 8 },
  cellLine: { borderRightWidth: 1, borderRightColor: line },
  right: { position: "absolute", top: 0, bottom: 0, width: SHADE_SIZE, pointerEvents: "none" },
  bottom: { position: "absolute", bottom: 0, height: SHADE_SIZE, pointerEvents: "none" },
  expand: { position: "absolute", top: 0, borderWidth: 1, borderColor: line },
});
