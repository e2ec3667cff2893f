import {
  createContext,
  useContext,
  useEffect,
  useRef,
  useState,
  type ComponentType,
  type ReactNode,
} from "react";
import {
  type ScrollViewInstance,
  type StyleProp,
  StyleSheet,
  View,
  type ViewInstance,
  type ViewStyle,
} from "react-native";

import { afterPaint } from "@/common/afterPaint";
import { useStableCallback } from "@/common/useStableCallback";
import { Colors } from "@/constants/theme";
import { FormScrollView } from "@/platform/formScrollView";
import { Text } from "@/platform/text";
import { LeftTabBar } from "@/ui/kit/bars/LeftTabBar";

export interface AnchorSection {
  key: string;
  text: string;
  /** The content of the section. Pass the same component on every render. */
  component: ComponentType<{ scrollViewHeight: number }>;
}

interface Props {
  tabList: readonly AnchorSection[];
  /** The key of the section, or the name of the `Anchor`, at which the page opens. Later changes are ignored. */
  anchor?: string;
}

type Places = Map<string, ViewInstance>;
const Anchors = createContext<(name: string, view: ViewInstance) => () => void>(() => () => {});

/** A place inside a section at which the page can open. */
export function Anchor({
  name,
  style,
  children,
}: {
  name: string;
  style?: StyleProp<ViewStyle>;
  children?: ReactNode;
}) {
  const view = useRef<ViewInstance>(null);
  const register = useContext(Anchors);
  useEffect(() => register(name, view.current!), [name, register]);
  return (
    <View ref={view} collapsable={false} style={style}>
      {children}
    </View>
  );
}

const HEADING = 43;

/** A long page with a tab for each section. A tap scrolls to the section, and scrolling changes the current tab. */
export function AnchorTabScrollView({ tabList, anchor }: Props) {
  const scroll = useRef<ScrollViewInstance>(null);
  const content = useRef<ViewInstance>(null);
  const [places] = useState<Places>(() => new Map());
  const [current, setCurrent] = useState(0);
  const [height, setHeight] = useState(0);

  /** Measures each time, because content that loads late moves everything below it. */
  const getTop = (name: string) => {
    const view = places.get(name);
    if (!view || !content.current) return undefined;
    return view.getBoundingClientRect().y - content.current.getBoundingClientRect().y;
  };
  const scrollTo = useStableCallback((name: string) => {
    const top = getTop(name);
    if (top === undefined) return;
    const heading = tabList.findIndex(({ key }) => key === name) > 0 ? HEADING : 0;
    scroll.current?.scrollTo({ y: top + heading, animated: false });
  });
  const updateCurrent = (offset: number) => {
    const section = tabList.findLastIndex(({ key }) => (getTop(key) ?? Infinity) <= offset);
    if (section >= 0) setCurrent(section);
  };

  const pendingAnchor = useRef(anchor);
  const [register] = useState(() => (name: string, view: ViewInstance) => {
    places.set(name, view);
    if (name === pendingAnchor.current) {
      pendingAnchor.current = undefined;
      afterPaint(() => scrollTo(name));
    }
    return () => void (places.get(name) === view && places.delete(name));
  });

  return (
    <Anchors value={register}>
      <LeftTabBar tabList={tabList} currentTabKey={tabList[current]?.key ?? ""} onSelect={scrollTo} />
      <FormScrollView
        ref={scroll}
        scrollEventThrottle={8}
        onLayout={({ nativeEvent }) => setHeight(nativeEvent.layout.height)}
        onScroll={({ nativeEvent }) => updateCurrent(nativeEvent.contentOffset.y)}
        // Once the user has scrolled, the page must not jump to `anchor`.
        onScrollBeginDrag={() => void (pendingAnchor.current = undefined)}
        style={styles.page}
      >
        <View ref={content} collapsable={false}>
          {height > 0 &&
            tabList.map(({ key, text, component: Section }, i) => (
              <Anchor key={key} name={key}>
                {i > 0 && <Text style={styles.heading}>— {text} —</Text>}
                <Section scrollViewHeight={height} />
              </Anchor>
            ))}
        </View>
      </FormScrollView>
    </Anchors>
  );
}

const styles = StyleSheet.create({
  page: { flex: 1 },
  heading: {
    height: HEADING,
    lineHeight: HEADING,
    textAlign: "center",
    fontSize: 14,
    fontWeight: "bold",
    color: Colors.hint,
  },
});
