import {
  createElement,
  Fragment,
  useEffect,
  useLayoutEffect,
  useMemo,
  useState,
  useSyncExternalStore,
} from "react";
import type { ComponentType } from "react";
import { Platform, StyleSheet, View } from "react-native";

import { SECOND } from "@/constants/general";
import { Colors } from "@/constants/theme";
import { hideSplash } from "@/platform/splash";
import { StatusBar } from "@/platform/statusBar";
import { hasScreenKeyboard } from "@/platform/textEntry";

import { useBackButton } from "./back";
import { COLUMN_WIDTH } from "./column";
import { ColumnMargin } from "./ColumnMargin";
import { Dialogs } from "./Dialogs";
import { useKeyboardNavigation } from "./focus";
import { Frame, Loading } from "./Frame";
import { MotionView } from "./MotionView";
import type { Motion } from "./MotionView";
import { useMouse } from "./mouse";
import { back, getTree, getScreenWrapper, watchTree } from "./nav";
import { Providers } from "./Providers";
import { ScreenBoundary } from "./ScreenBoundary";
import { StackView } from "./StackView";
import { isSecondTap, TapBlocker } from "./TapBlocker";
import type { TransitionItem } from "./TransitionGroup";
import { TransitionGroup } from "./TransitionGroup";
import { countClosable, shown } from "./tree";
import type { Layer, Tree } from "./tree";

/**
 * The longest time that the splash screen stays. When an app draws nothing for 5 s, Android reports it as not
 * responding as soon as "back" is pressed.
 */
const LONGEST_SPLASH = 2 * SECOND;

/** Maps the id of a root to a component without a view that is mounted exactly as long as the root. */
export type RootCompanions = Record<string, ComponentType | undefined>;

/** Draws everything that the navigation holds. */
export function NavHost({ companions = {} }: { companions?: RootCompanions }) {
  const tree = useSyncExternalStore(watchTree, getTree, getTree);
  // Unmounts the old root completely before the new one is mounted.
  const [generation, setGeneration] = useState(tree.generation);
  // eslint-disable-next-line react-hooks/set-state-in-effect -- the second render is intended
  useLayoutEffect(() => setGeneration(tree.generation), [tree.generation]);
  const hasRoot = tree.layers.length > 0;
  useEffect(() => {
    if (hasRoot) return hideSplash();
    const timer = setTimeout(hideSplash, LONGEST_SPLASH);
    return () => clearTimeout(timer);
  }, [hasRoot]);
  const closableCount = countClosable(tree);
  useBackButton();
  useKeyboardNavigation();
  useMouse();
  const isWide = shown(tree)[0]?.options.layout?.wide;

  return (
    <Providers>
      <StatusBar barStyle="dark-content" />
      <View style={styles.window}>
        {Platform.OS === "web" && <ColumnMargin />}
        {/* The escape gesture of VoiceOver goes back. */}
        <View
          onAccessibilityEscape={back}
          onStartShouldSetResponderCapture={isSecondTap}
          style={[styles.host, !isWide && styles.column, !hasScreenKeyboard() && styles.steady]}
        >
          <Dialogs>
            {/* An overlay that guards "back" must be answered first, so it blocks the screens below. */}
            <MotionView motion="none" blocked={tree.overlays.some(({ guarded }) => guarded)}>
              {!hasRoot && <Loading />}
              {generation === tree.generation && (
                <Fragment key={generation}>
                  <Layers layers={tree.layers} />
                  {hasRoot && <Companion component={companions[tree.layers[0]!.id]} />}
                </Fragment>
              )}
            </MotionView>
            <Overlays overlays={tree.overlays} />
            {/* Also covers the overlays, because a second tap would close the result that an operation has just shown. */}
            <TapBlocker steps={closableCount} />
          </Dialogs>
        </View>
      </View>
    </Providers>
  );
}

function Layers({ layers }: Pick<Tree, "layers">) {
  const items = useMemo(() => {
    const base = layers.findLastIndex((layer) => !layer.over);
    return layers.map((layer, i): TransitionItem => ({
      id: layer.id,
      motion: motionOf(layer, i),
      covered: i < base,
      content: <LayerView layer={layer} />,
    }));
  }, [layers]);
  return <TransitionGroup items={items} />;
}

function Companion({ component }: { component?: ComponentType }) {
  return (
    component && (
      <ScreenBoundary>{createElement(getScreenWrapper(), null, createElement(component))}</ScreenBoundary>
    )
  );
}

function motionOf(layer: Layer, index: number): Motion {
  if (index === 0) return "fade";
  if (!layer.over) return "rise";
  // On iOS, sheets have their own animation.
  return Platform.OS === "ios" ? "none" : "fade";
}

function LayerView({ layer }: { layer: Layer }) {
  return layer.opened.map((index) => (
    <MotionView key={layer.stacks[index]!.id} motion="none" hidden={index !== layer.current && "now"}>
      <StackView stack={layer.stacks[index]!} />
    </MotionView>
  ));
}

/** Touches outside an overlay's content reach the screen below. */
function Overlays({ overlays }: Pick<Tree, "overlays">) {
  return overlays.map((entry) => (
    <View key={entry.id} style={[StyleSheet.absoluteFill, styles.open]}>
      <Frame entry={entry} />
    </View>
  ));
}

const styles = StyleSheet.create({
  window: { flex: 1, alignItems: "center", backgroundColor: Colors.line },
  host: { flex: 1, width: "100%", overflow: "hidden", backgroundColor: Colors.surface },
  column: Platform.select({ web: { maxWidth: COLUMN_WIDTH }, default: {} }),
  // A screen can open with the focus in a field. With "hidden", the browser would scroll to it instead of letting the
  // screen slide in.
  steady: { overflow: "clip" as "hidden" },
  open: { pointerEvents: "box-none" },
});
