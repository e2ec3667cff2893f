import { useEffect, useLayoutEffect, useRef, useState, type ReactNode } from "react";
import { ScrollView, type ScrollViewInstance, StyleSheet, View, type ViewProps } from "react-native";
import { SafeAreaInsetsContext, useSafeAreaInsets } from "react-native-safe-area-context";

import { afterPaint } from "@/common/afterPaint";
import { debounce } from "@/common/debounce";
import { useStableCallback } from "@/common/useStableCallback";
import { Colors } from "@/constants/theme";
import { scrollResized } from "@/platform/scrollResized";

interface Props {
  pages: { key: string; content: ReactNode }[];
  activeKey: string;
  /** Called when the user has swiped to another page. */
  onSwipe: (key: string) => void;
  /** When false, the pages cannot be swiped and no dots are shown. */
  canSwipe: boolean;
}

/** Full-width pages side by side, with a dot for each page below them. */
export function SwipeablePages({ pages, activeKey, onSwipe, canSwipe }: Props) {
  const scroll = useRef<ScrollViewInstance>(null);
  const [{ width, height }, setSize] = useState({ width: 0, height: 0 });
  /** Android cannot scroll to pages that it is just adding, so they are added together with this offset. */
  const [start, setStart] = useState({ x: 0, y: 0 });
  const [areOthersRendered, setOthersRendered] = useState(false);
  useEffect(() => afterPaint(() => setOthersRendered(true)), []);

  const insets = useSafeAreaInsets();
  // The dots below the pages already apply the bottom inset.
  const pageInsets = canSwipe ? { ...insets, bottom: 0 } : insets;

  const activeIndex = pages.findIndex(({ key }) => key === activeKey);
  /** The index of the page in view, and the page width when it was scrolled into view. */
  const inView = useRef({ page: 0, width: 0 });
  useLayoutEffect(() => {
    const { page, width: oldWidth } = inView.current;
    if (activeIndex < 0 || !width || (activeIndex === page && width === oldWidth)) return;
    inView.current = { page: activeIndex, width };
    const isResized = width !== oldWidth;
    const show = () => scroll.current?.scrollTo({ x: inView.current.page * width, animated: !isResized });
    if (isResized) scrollResized(show);
    else show();
  }, [activeIndex, width]);

  const handleScrollEnd = useStableCallback((x: number) => {
    const page = Math.round(x / width);
    const swiped = pages[page];
    if (!swiped || page === inView.current.page) return;
    inView.current.page = page;
    onSwipe(swiped.key);
  });
  // Debounced, because browsers have no event for the end of a swipe.
  const [onScroll] = useState(() => debounce(handleScrollEnd, 100));

  return (
    <SafeAreaInsetsContext.Provider value={pageInsets}>
      <View
        style={styles.fill}
        onLayout={({ nativeEvent: { layout } }) => {
          if (!width) setStart({ x: Math.max(activeIndex, 0) * layout.width, y: 0 });
          setSize(layout);
        }}
      >
        {width > 0 && (
          <ScrollView
            ref={scroll}
            testID="pages"
            horizontal
            pagingEnabled
            bounces={false}
            contentOffset={start}
            scrollEnabled={canSwipe}
            showsHorizontalScrollIndicator={false}
            scrollEventThrottle={16}
            keyboardShouldPersistTaps="handled"
            onScroll={({ nativeEvent }) => onScroll(nativeEvent.contentOffset.x)}
          >
            {pages.map(({ key, content }) => (
              // Neither focus nor a screen reader may enter a page that is out of view.
              <View
                key={key}
                aria-hidden={key !== activeKey}
                {...({ inert: key !== activeKey } as ViewProps)}
                style={{ width, height }}
              >
                {(areOthersRendered || key === activeKey) && content}
              </View>
            ))}
          </ScrollView>
        )}
      </View>
      {canSwipe && (
        <View style={[styles.dots, { marginBottom: insets.bottom + 2 }]}>
          {pages.map(({ key }) => (
            <View key={key} style={[styles.dot, key === activeKey && styles.activeDot]} />
          ))}
        </View>
      )}
    </SafeAreaInsetsContext.Provider>
  );
}

const styles = StyleSheet.create({
  fill: { flex: 1 },
  dots: {
    height: 10,
    flexDirection: "row",
    alignItems: "center",
    justifyContent: "center",
    gap: 8,
    backgroundColor: Colors.surface,
  },
  dot: { width: 6, height: 6, borderRadius: 3, backgroundColor: Colors.icon },
  activeDot: { backgroundColor: Colors.primary },
});
