import { Pressable, StyleSheet, View } from "react-native";

import { Colors, ElementColors } from "@/constants/theme";
import { Text } from "@/platform/text";
import { keepFocusAtDesk } from "@/platform/textEntry";
import { IconFont } from "@/ui/kit/icons/IconFont";
import { Loading } from "@/ui/kit/pages/Loading";

interface Props {
  /** Whether the button is at the top of the list instead of the bottom. */
  positionTop: boolean;
  upward: boolean;
  /** Whether the button leads to a post that mentions the user. */
  mentioned?: boolean;
  unreadCount?: number;
  /** Whether the button was pressed and the posts that it leads to are being loaded. */
  isBusy?: boolean;
  toIndicator: () => void;
}

/** A button that leads to unread messages outside the view. */
export function NewMessageIndicator(props: Props) {
  const { positionTop, upward, mentioned, unreadCount, isBusy = false, toIndicator } = props;
  const text = mentioned ? "有人@你" : unreadCount ? `${unreadCount}条新消息` : "有新消息";
  const color = mentioned ? ElementColors.newPosts : Colors.primary;
  return (
    <View {...keepFocusAtDesk()} style={[styles.line, positionTop ? styles.top : styles.bottom]}>
      <Pressable
        accessibilityRole="button"
        aria-busy={isBusy}
        disabled={isBusy}
        onPress={toIndicator}
        style={styles.pill}
      >
        {isBusy ? (
          <Loading size="small" color={color} styleOfContainer={styles.wait} />
        ) : (
          !mentioned && (
            <IconFont name="up" size={14} color={color} style={[styles.arrow, !upward && styles.downward]} />
          )
        )}
        <Text style={[styles.text, { color }]}>{text}</Text>
      </Pressable>
    </View>
  );
}

const styles = StyleSheet.create({
  line: { position: "absolute", left: 0, right: 0, alignItems: "center", pointerEvents: "box-none" },
  top: { top: 20 },
  bottom: { bottom: 20 },
  pill: {
    height: 40,
    paddingHorizontal: 16,
    borderRadius: 16,
    flexDirection: "row",
    alignItems: "center",
    backgroundColor: Colors.surface,
    boxShadow: "0 2px 12px rgba(29, 33, 41, 0.16)",
  },
  arrow: { marginRight: 6 },
  wait: { flexGrow: 0, flexShrink: 0, flexBasis: 20, marginRight: 6 },
  downward: { transform: [{ rotate: "180deg" }] },
  text: { fontSize: 15 },
});
