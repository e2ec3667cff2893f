import { LinearGradient } from "expo-linear-gradient";
import { useEffect, useLayoutEffect, useMemo, useRef, useState } from "react";
import { Platform, ScrollView, type ScrollViewInstance, StyleSheet, View } from "react-native";

import { afterPaint } from "@/common/afterPaint";
import { useStableCallback } from "@/common/useStableCallback";
import { Colors, Type } from "@/constants/theme";
import { Text } from "@/platform/text";
import { enableMouseAndKeys } from "@/ui/kit/forms/enableMouseAndKeys";

export interface WheelOption<V = string | number> {
  value: V;
  label: string;
}

interface Props<V> {
  /** The options of each wheel. Pass the same array while they are unchanged, so that they are not rendered again. */
  columns: readonly (readonly WheelOption<V>[])[];
  /** The chosen value of each wheel. */
  value: readonly V[];
  /** Called for every option that reaches the middle, even while the wheel is still turning. */
  onChange: (value: V[]) => void;
  /** The names of the wheels for screen readers. */
  labels?: readonly string[];
  /** The relative widths of the wheels. */
  widths?: readonly number[];
}

const ROW = 40;
const ROWS_BESIDE = 2;
/** Longer than the scroll animation of a wheel. */
const TURN_MS = 800;

/** Wheels side by side, turned by touch, mouse or keyboard. The option in the middle of each wheel is chosen. */
export function WheelPicker<V extends string | number>({
  columns,
  value,
  onChange,
  labels,
  widths,
}: Props<V>) {
  return (
    <View style={styles.picker}>
      <View style={styles.band} />
      {columns.map((options, column) => (
        <Wheel
          // Other options get a new wheel, which opens at the chosen one. But a month with more or fewer days keeps its wheel,
          // or the wheel would stop under the finger while the months are still turning.
          key={`${column} ${options[0]?.value}`}
          name={labels?.[column]}
          options={options}
          index={Math.max(
            0,
            options.findIndex((option) => option.value === value[column]),
          )}
          width={widths?.[column] ?? 1}
          onTurn={(index) => onChange(value.map((old, i) => (i === column ? options[index]!.value : old)))}
        />
      ))}
      {/* The view lets taps through. On Android, the gradients would take them, whatever their `pointerEvents`. */}
      <View style={styles.shades}>
        <LinearGradient colors={fade} style={[styles.shade, styles.upper]} />
        <LinearGradient colors={fade} start={bottom} end={top} style={[styles.shade, styles.lower]} />
      </View>
    </View>
  );
}

interface WheelProps {
  name?: string;
  options: readonly WheelOption[];
  index: number;
  width: number;
  onTurn: (index: number) => void;
}

function Wheel({ name, options, index, width, onTurn }: WheelProps) {
  const scroller = useRef<ScrollViewInstance>(null);
  const [initialOffset] = useState({ x: 0, y: index * ROW });
  // The index of the option in the middle. Browsers ignore `contentOffset` and start at the first option.
  const selectedIndex = useRef(Platform.OS === "web" ? 0 : index);

  const rowCount = useRef(options.length);
  // Scrolls only if the value was changed from outside, so that a wheel does not jump under the user's finger.
  useLayoutEffect(() => {
    const isNewRow = index >= rowCount.current;
    rowCount.current = options.length;
    if (selectedIndex.current === index) return;
    selectedIndex.current = index;
    const scroll = () => scroller.current?.scrollTo({ y: index * ROW, animated: false });
    // Android scrolls before it adds the new rows. It would stop at the last old one, and so choose that.
    if (Platform.OS === "android" && isNewRow) afterPaint(scroll);
    else scroll();
  }, [index, options]);

  useEffect(() => enableMouseAndKeys(scroller.current!, ROW), []);

  // Browsers report the last scroll event late. By then, other wheels may have replaced this one.
  const isUnmounted = useRef(false);
  useEffect(() => {
    isUnmounted.current = false;
    return () => void (isUnmounted.current = true);
  }, []);

  // A tapped option is chosen at once. Otherwise, confirming while the wheel turns would choose an option on the way.
  const tappedIndex = useRef<number | null>(null);
  const scrolledIndex = useRef(index);
  const choose = useStableCallback((next: number) => {
    if (next === selectedIndex.current) return;
    selectedIndex.current = next;
    onTurn(next);
  });
  const scrollToRow = useStableCallback((next: number) => {
    scroller.current?.scrollTo({ y: next * ROW, animated: true });
    tappedIndex.current = next;
    choose(next);
    // Keys or the mouse wheel may have turned the wheel to another option in the meantime.
    setTimeout(() => {
      if (tappedIndex.current !== next) return;
      tappedIndex.current = null;
      if (!isUnmounted.current) choose(scrolledIndex.current);
    }, TURN_MS);
  });
  const clearTapped = () => void (tappedIndex.current = null);
  const rows = useMemo(
    () =>
      options.map(({ value, label }, i) => (
        <Text
          key={value}
          numberOfLines={1}
          selectable={false}
          style={styles.row}
          onPress={() => scrollToRow(i)}
        >
          {label}
        </Text>
      )),
    [options, scrollToRow],
  );

  const label = options[index]?.label;
  return (
    <ScrollView
      ref={scroller}
      style={[{ flexGrow: width }, styles.wheel]}
      contentContainerStyle={styles.rows}
      contentOffset={initialOffset}
      snapToInterval={ROW}
      nestedScrollEnabled
      showsVerticalScrollIndicator={false}
      scrollEventThrottle={16}
      onScroll={({ nativeEvent }) => {
        const next = Math.round(nativeEvent.contentOffset.y / ROW);
        if (!options[next]) return;
        scrolledIndex.current = next;
        if (next === tappedIndex.current) clearTapped();
        if (!isUnmounted.current && tappedIndex.current === null) choose(next);
      }}
      onTouchStart={clearTapped}
      onPointerDown={clearTapped}
      accessible
      accessibilityRole="adjustable"
      accessibilityLabel={name}
      accessibilityValue={{ text: label }}
      aria-valuetext={label}
      tabIndex={0}
      accessibilityActions={actions}
      onAccessibilityAction={({ nativeEvent }) => {
        const next = index + (nativeEvent.actionName === "increment" ? 1 : -1);
        if (options[next]) scrollToRow(next);
      }}
    >
      {rows}
    </ScrollView>
  );
}

const actions = [{ name: "increment" }, { name: "decrement" }];
const fade = [Colors.surface, "#FFFFFF66"] as const;
const top = { x: 0, y: 0 };
const bottom = { x: 0, y: 1 };

const styles = StyleSheet.create({
  picker: { height: ROW * (2 * ROWS_BESIDE + 1), paddingHorizontal: 16, flexDirection: "row" },
  band: {
    position: "absolute",
    top: ROW * ROWS_BESIDE,
    left: 16,
    right: 16,
    height: ROW,
    borderRadius: 8,
    backgroundColor: Colors.panel,
  },
  wheel: {
    flexBasis: 0,
    ...(Platform.OS === "web" &&
      ({ scrollSnapType: "y mandatory", overscrollBehavior: "contain", outlineStyle: "none" } as object)),
  },
  rows: { paddingVertical: ROW * ROWS_BESIDE },
  row: {
    ...Type.row,
    height: ROW,
    lineHeight: ROW,
    textAlign: "center",
    ...(Platform.OS === "web" && ({ scrollSnapAlign: "center" } as object)),
  },
  shades: { ...StyleSheet.absoluteFill, pointerEvents: "none" },
  shade: { position: "absolute", left: 0, right: 0, height: ROW * ROWS_BESIDE },
  upper: { top: 0 },
  lower: { bottom: 0 },
});
