import { useMemo, useRef, useState, type ReactNode } from "react";
import { Image, Pressable, StyleSheet, View, type NativeScrollEvent } from "react-native";
import { useSafeAreaInsets } from "react-native-safe-area-context";

import { useStableCallback } from "@/common/useStableCallback";
import { Colors, Type } from "@/constants/theme";
import { useIntl } from "@/i18n/IntlProvider";
import { useScreenSize } from "@/navigation/column";
import { LegendList, type LegendListRef } from "@/platform/list";
import { Text } from "@/platform/text";
import { useSelector } from "@/store/hooks";
import { IconFont, type GlyphName } from "@/ui/kit/icons/IconFont";
import { CategoryNames } from "@/ui/text/emojis";
import { FormattedText } from "@/ui/text/FormattedText";

import kobiHead from "@assets/pictures/kobi_head.png";

import { EmojiRow } from "./EmojiRow";
import {
  cellSize,
  findSection,
  getLineHeight,
  makeCategoryLines,
  makeLines,
  sidePadding,
  type EmojiLine,
  type SectionKey,
} from "./emojiSections";
import { StickerGrid } from "./StickerGrid";

interface Props {
  /** The text being written. */
  draftMessage: string;
  onEmojiPress: (name: string) => void;
  sendEmojiPost: (name: string) => void;
  onBackPress: () => void;
  onSendingPress: () => void;
}

const gapAboveTitle = 25;
const maintainPosition = { data: true };

const sectionIcons: Record<SectionKey, GlyphName> = {
  recent: "clock-o",
  people: "smile-o",
  nature: "leaf",
  foods: "cutlery",
  activity: "futbol-o",
  objects: "lightbulb-o",
  symbols: "heart-o",
};

/** Replaces the keyboard. Offers emoji for the text being written, and stickers, which are sent at once. */
export function EmojiPicker({
  draftMessage,
  onEmojiPress,
  sendEmojiPost,
  onBackPress,
  onSendingPress,
}: Props) {
  const recent = useSelector((state) => state.views.recentEmojis);
  const { formatMessage } = useIntl();
  const insets = useSafeAreaInsets();
  const screen = useScreenSize();
  const width = screen.width - insets.left - insets.right - 2 * sidePadding;
  const columns = Math.floor(width / cellSize);
  const categoryLines = useMemo(() => makeCategoryLines(columns), [columns]);
  const lines = useMemo(
    () => (recent.length ? [...makeLines("recent", recent, columns), ...categoryLines] : categoryLines),
    [recent, columns, categoryLines],
  );

  const [showsStickers, setShowsStickers] = useState(false);
  const [section, setSection] = useState(lines[0]?.section);
  const list = useRef<LegendListRef>(null);

  const getScrollTarget = (key: SectionKey | undefined) => {
    const index = lines.findIndex((line) => line.section === key);
    return { index, viewOffset: gapAboveTitle };
  };

  function jumpTo(key: SectionKey) {
    setSection(key);
    setShowsStickers(false);
    void list.current?.scrollToIndex({ ...getScrollTarget(key), animated: false });
  }

  function updateSection({ contentOffset, contentSize, layoutMeasurement }: NativeScrollEvent) {
    // The last section is too short to reach the top, so it counts as current at the end of the list.
    const isAtEnd = contentOffset.y + layoutMeasurement.height > contentSize.height - 1;
    setSection(findSection(lines, isAtEnd ? Infinity : contentOffset.y + gapAboveTitle));
  }

  // The callback is stable, because the text changes with every emoji and a new handler would re-render all rows.
  const pressEmoji = useStableCallback(onEmojiPress);

  const renderLine = ({ item }: { item: EmojiLine }) =>
    item.names ? (
      <EmojiRow names={item.names} columns={columns} onPress={pressEmoji} />
    ) : (
      <FormattedText id={`mobile.emoji_picker.${item.section}`} style={styles.title} />
    );

  return (
    <View style={[styles.picker, { height: Math.min(370, 0.55 * screen.height) }]}>
      <View accessibilityRole="tablist" style={styles.tabs}>
        <Tab label="表情" selected={!showsStickers} onPress={() => setShowsStickers(false)}>
          <IconFont name="expression" size={24} color={Colors.text} />
        </Tab>
        <Tab label="贴图" selected={showsStickers} onPress={() => setShowsStickers(true)}>
          <Image source={kobiHead} style={styles.head} />
        </Tab>
      </View>
      {showsStickers ? (
        <StickerGrid width={width} onPress={sendEmojiPost} />
      ) : (
        <View style={styles.fill}>
          <LegendList
            ref={list}
            data={lines}
            keyExtractor={({ key }) => key}
            getFixedItemSize={getLineHeight}
            initialScrollIndex={getScrollTarget(section)}
            maintainVisibleContentPosition={maintainPosition}
            renderItem={renderLine}
            onScroll={({ nativeEvent }) => updateSection(nativeEvent)}
            keyboardShouldPersistTaps="always"
            style={styles.fill}
            contentContainerStyle={styles.lines}
          />
          <View style={styles.keys}>
            <DraftKey label="删除" disabled={!draftMessage} onPress={onBackPress}>
              <IconFont name="Delete_key" size={22} />
            </DraftKey>
            <DraftKey label="发送" disabled={!draftMessage} onPress={onSendingPress}>
              发送
            </DraftKey>
          </View>
        </View>
      )}
      <View style={styles.sections}>
        {[...(recent.length ? (["recent"] as const) : []), ...CategoryNames].map((key) => (
          <Pressable
            key={key}
            accessibilityRole="button"
            accessibilityLabel={formatMessage({ id: `mobile.emoji_picker.${key}` })}
            onPress={() => jumpTo(key)}
            style={styles.section}
          >
            <IconFont
              name={sectionIcons[key]}
              size={18}
              style={key === section && !showsStickers ? styles.currentIcon : styles.icon}
            />
          </Pressable>
        ))}
      </View>
    </View>
  );
}

interface ButtonProps {
  label: string;
  onPress: () => void;
  children: ReactNode;
}

function Tab({ label, selected, onPress, children }: ButtonProps & { selected: boolean }) {
  return (
    <Pressable
      accessibilityRole="tab"
      accessibilityLabel={label}
      aria-selected={selected}
      onPress={onPress}
      style={[styles.tab, selected && styles.currentTab]}
    >
      {children}
    </Pressable>
  );
}

function DraftKey({ label, disabled, onPress, children }: ButtonProps & { disabled: boolean }) {
  return (
    <Pressable
      accessibilityRole="button"
      accessibilityLabel={label}
      disabled={disabled}
      onPress={onPress}
      style={({ pressed }) => [styles.key, pressed && styles.pressedKey]}
    >
      <Text selectable={false} style={[styles.keyText, disabled && styles.restingKeyText]}>
        {children}
      </Text>
    </Pressable>
  );
}

const styles = StyleSheet.create({
  picker: { backgroundColor: Colors.surface },
  fill: { flex: 1 },
  tabs: { flexDirection: "row", gap: 8, paddingHorizontal: sidePadding, paddingVertical: 4 },
  tab: { width: 40, height: 40, alignItems: "center", justifyContent: "center", borderRadius: 8 },
  currentTab: { backgroundColor: Colors.panel },
  head: { width: 28, height: 28 },
  // The padding allows the last emoji to be scrolled out from under the keys.
  lines: { paddingBottom: 56 },
  title: { ...Type.small, height: 28, lineHeight: 28, marginHorizontal: sidePadding + 6 },
  keys: { position: "absolute", right: sidePadding, bottom: 8, flexDirection: "row", gap: 8 },
  key: {
    minWidth: 56,
    height: 40,
    alignItems: "center",
    justifyContent: "center",
    borderRadius: 8,
    backgroundColor: Colors.surface,
    boxShadow: "0 2px 10px rgba(29, 33, 41, 0.14)",
  },
  pressedKey: { backgroundColor: Colors.pressed },
  keyText: Type.body,
  restingKeyText: { color: Colors.inactive },
  sections: { flexDirection: "row", height: 40, borderTopWidth: 1, borderTopColor: Colors.line },
  section: { flex: 1, alignItems: "center", justifyContent: "center" },
  icon: { color: Colors.textWeak },
  currentIcon: { color: Colors.primary },
});
