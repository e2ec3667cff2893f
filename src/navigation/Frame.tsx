import { createElement, memo, useContext, useEffect, useMemo, useState } from "react";
import type { PropsWithChildren } from "react";
import { ActivityIndicator, StyleSheet, View } from "react-native";
import { SafeAreaInsetsContext, useSafeAreaInsets } from "react-native-safe-area-context";

import { Colors } from "@/constants/theme";
import { reloadForNewVersion } from "@/platform/newVersion";

import {
  getTree,
  getLoadedScreen,
  loadScreen,
  reportMounted,
  getScreenWrapper,
  type PropsOf,
  type ScreenName,
} from "./nav";
import { ScreenBoundary } from "./ScreenBoundary";
import { TabBar } from "./TabBar";
import { TopBar } from "./TopBar";
import { mayHoldInput, type Entry } from "./tree";
import { ScreenId } from "./useLeaveQuestion";

/** A screen with its top bar and tab bar. */
export const Frame = memo(function Frame({ entry, tabRoot = false }: { entry: Entry; tabRoot?: boolean }) {
  const { id, name, props, options } = entry;
  useEffect(() => reportMounted(id), [id]);

  const backgroundColor = options.layout?.componentBackgroundColor ?? options.layout?.backgroundColor;
  const barVisible = options.topBar?.visible === true;
  return (
    <View style={[styles.fill, { backgroundColor }]}>
      {barVisible && <TopBar title={options.topBar?.title?.text} />}
      <View style={styles.fill}>
        <RemainingInsets top={!barVisible} bottom={!tabRoot}>
          <Screen id={id} name={name} props={props} />
        </RemainingInsets>
      </View>
      {tabRoot && <TabBar />}
    </View>
  );
});

const Screen = memo(function Screen({ id, name, props }: Pick<Entry, "id" | "name" | "props">) {
  const screen = <LoadedScreen id={id} name={name} props={props} />;
  return (
    <ScreenId value={id}>
      <ScreenBoundary id={id}>{createElement(getScreenWrapper(), null, screen)}</ScreenBoundary>
    </ScreenId>
  );
});

/** Renders a registered screen as a part of the surrounding screen, under that screen's id. */
export function ScreenPart<N extends ScreenName>({ name, props }: { name: N; props: PropsOf<N> }) {
  return <LoadedScreen id={useContext(ScreenId)} name={name} props={props} />;
}

/** Does not use Suspense, which holds back content that arrives within 300 ms of its spinner. */
function LoadedScreen({ id, name, props }: Pick<Entry, "id" | "name" | "props">) {
  const [screen, setScreen] = useState(() => ({
    component: getLoadedScreen(name),
    error: undefined as unknown,
  }));
  useEffect(() => {
    if (screen.component) return;
    loadScreen(name).then(
      (component) => setScreen({ component, error: undefined }),
      async (error: unknown) => {
        // Not while a form is open, because a new version would discard its input.
        if (!getTree().layers.some(mayHoldInput)) await reloadForNewVersion();
        setScreen({ component: undefined, error });
      },
    );
  }, [name, screen.component]);

  if (screen.error) throw screen.error;
  return screen.component ? createElement(screen.component, { ...props, componentId: id }) : <Loading />;
}

/** Shows a spinner, but only after 300 ms, so that code that loads quickly shows none. */
export function Loading() {
  const [isVisible, setIsVisible] = useState(false);
  useEffect(() => {
    const timer = setTimeout(() => setIsVisible(true), 300);
    return () => clearTimeout(timer);
  }, []);
  return <View style={styles.loading}>{isVisible && <ActivityIndicator color={Colors.primary} />}</View>;
}

/** Removes the insets that the top bar and the tab bar already cover. */
function RemainingInsets({ top, bottom, children }: PropsWithChildren<{ top: boolean; bottom: boolean }>) {
  const insets = useSafeAreaInsets();
  const remainingInsets = useMemo(
    () => ({ ...insets, top: top ? insets.top : 0, bottom: bottom ? insets.bottom : 0 }),
    [insets, top, bottom],
  );
  return <SafeAreaInsetsContext.Provider value={remainingInsets}>{children}</SafeAreaInsetsContext.Provider>;
}

const styles = StyleSheet.create({
  // Touches outside the screen's content pass through, which overlays rely on.
  fill: { flex: 1, pointerEvents: "box-none" },
  loading: { flex: 1, alignItems: "center", justifyContent: "center" },
});
