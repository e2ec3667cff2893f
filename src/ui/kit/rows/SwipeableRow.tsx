import { createContext, useContext, useEffect, useRef, useState, type ReactNode } from "react";
import {
  Pressable,
  StyleSheet,
  View,
  type AccessibilityActionEvent,
  type PressableProps,
} from "react-native";

import { Colors } from "@/constants/theme";
import { ContextMenuArea } from "@/platform/contextMenuArea";
import { Swipeable, type SwipeableHandle } from "@/platform/swipeable";
import { Text } from "@/platform/text";

import { askOption } from "../dialogs/askOption";

export interface SwipeAction {
  text: string;
  color: string;
  pressAction: () => void;
}

interface Props {
  children: ReactNode;
  /** The record's id, for lists that reuse their rows: a new record must not be swiped open or follow the finger. */
  recordId?: string;
  /** Whether this is the row of the list that was pressed or swiped last. The row closes when this turns false. */
  active: boolean;
  onSwipeableWillOpen?: () => void;
  /** On both sides, the first button is next to the row's content. */
  leftButtons?: readonly SwipeAction[];
  rightButtons?: readonly SwipeAction[];
}

const RowActions = createContext<Pick<PressableProps, "accessibilityActions" | "onAccessibilityAction">>({});

/** The pressable content of a row. Inside a `SwipeableRow`, it offers the buttons to the phone's screen reader. */
export const RowPressable = (props: PressableProps) => <Pressable {...useContext(RowActions)} {...props} />;

/** A row that is swiped to the side to show buttons. In browsers, a context menu lists the buttons, too. */
export function SwipeableRow({
  children,
  recordId = "",
  active,
  onSwipeableWillOpen,
  leftButtons,
  rightButtons,
}: Props) {
  const swipeable = useRef<SwipeableHandle>(null);
  const wasActive = useRef(active);
  useEffect(() => {
    if (wasActive.current && !active) swipeable.current?.close();
    wasActive.current = active;
  }, [active]);

  const [swiped, setSwiped] = useState<{ recordId?: string; rowKey: number }>({ rowKey: 0 });
  /** Until a row is swiped, only the space for its buttons is rendered, because most rows are never swiped. */
  const rendersButtons = swiped.recordId === recordId;
  /** The key of the row. It changes, which remounts the row, only if a swiped row gets another record. */
  const rowKey = rendersButtons ? swiped.rowKey : swiped.rowKey + 1;
  const onDrag = () => {
    setSwiped({ recordId, rowKey });
    onSwipeableWillOpen?.();
  };

  const actions = [...(leftButtons ?? []), ...(rightButtons ?? [])];
  const actionByText = Object.fromEntries(actions.map(({ text, pressAction }) => [text, pressAction]));
  const openMenu = async () => (await askOption(actionByText))?.();
  const accessibilityProps = {
    accessibilityActions: actions.map(({ text }) => ({ name: text, label: text })),
    onAccessibilityAction: (event: AccessibilityActionEvent) =>
      actionByText[event.nativeEvent.actionName]?.(),
  };

  const renderButtons = (buttons: readonly SwipeAction[] | undefined) =>
    buttons?.length ? (
      <View style={styles.buttons}>
        {buttons.map(({ text, color, pressAction }) => (
          <View
            key={text}
            style={[styles.place, { width: SIZE * text.length + 2 * PADDING, backgroundColor: color }]}
          >
            {rendersButtons && (
              <Pressable
                accessibilityRole="button"
                style={styles.button}
                onPress={() => {
                  pressAction();
                  swipeable.current?.close();
                }}
              >
                <Text style={styles.text}>{text}</Text>
              </Pressable>
            )}
          </View>
        ))}
      </View>
    ) : undefined;
  return (
    <Swipeable
      key={rowKey}
      ref={swipeable}
      friction={2}
      threshold={16}
      onDrag={onDrag}
      left={renderButtons(leftButtons && [...leftButtons].reverse())}
      right={renderButtons(rightButtons)}
    >
      <ContextMenuArea onOpen={actions.length ? openMenu : undefined}>
        <RowActions value={accessibilityProps}>{children}</RowActions>
      </ContextMenuArea>
    </Swipeable>
  );
}

const SIZE = 16;
const PADDING = 20;

const styles = StyleSheet.create({
  buttons: {
    flexShrink: 1,
    flexDirection: "row",
    gap: 1,
    marginHorizontal: 4,
    borderRadius: 8,
    overflow: "hidden",
  },
  // On narrow screens, the buttons can shrink to the width of their text.
  place: { flexShrink: 1 },
  button: { flex: 1, alignItems: "center", justifyContent: "center" },
  text: { fontSize: SIZE, color: Colors.onFill },
});
