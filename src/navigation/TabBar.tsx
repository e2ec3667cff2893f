import { useSyncExternalStore } from "react";
import { Image, Pressable, StyleSheet, View } from "react-native";
import { useSafeAreaInsets } from "react-native-safe-area-context";

import { Colors, ElementColors } from "@/constants/theme";
import { Text } from "@/platform/text";

import { getTree, selectTab, watchTree } from "./nav";

const getRoot = () => getTree().layers[0];

/** Drawn inside the root screen of every tab, so that pushed screens cover it. */
export function TabBar() {
  const { bottom } = useSafeAreaInsets();
  const root = useSyncExternalStore(watchTree, getRoot, getRoot);
  return (
    <View accessibilityRole="tablist" style={[styles.bar, { paddingBottom: bottom }]}>
      {root?.stacks.map(({ id, tab }, i) => {
        if (!tab) return null;
        const selected = i === root.current;
        const color = selected ? Colors.primary : ElementColors.tab;
        return (
          <Pressable
            key={id}
            accessibilityRole="tab"
            aria-selected={selected}
            accessibilityLabel={tab.badge ? `${tab.label}，${tab.badge} 条未读` : tab.label}
            style={styles.tab}
            onPress={() => selectTab(id)}
          >
            <View>
              <Image source={tab.icon} style={[styles.icon, { tintColor: color }]} />
              {tab.badge !== "" && (
                <View style={styles.badgePlace}>
                  <View style={styles.badge}>
                    <Text style={styles.count}>{tab.badge}</Text>
                  </View>
                </View>
              )}
            </View>
            <Text style={[styles.label, { color }]}>{tab.label}</Text>
          </Pressable>
        );
      })}
    </View>
  );
}

const styles = StyleSheet.create({
  bar: {
    flexDirection: "row",
    borderTopWidth: StyleSheet.hairlineWidth,
    borderTopColor: Colors.line,
    backgroundColor: Colors.surface,
  },
  tab: { flex: 1, height: 50, alignItems: "center", justifyContent: "center" },
  icon: { width: 24, height: 24 },
  label: { marginTop: 2, fontSize: 10, fontWeight: "bold" },
  // Wider than the icon, because phones would wrap the count otherwise.
  badgePlace: { position: "absolute", left: 14, top: -4, width: 40, flexDirection: "row" },
  badge: {
    minWidth: 16,
    height: 16,
    paddingHorizontal: 4,
    borderRadius: 8,
    alignItems: "center",
    justifyContent: "center",
    backgroundColor: Colors.danger,
  },
  count: { fontSize: 11, lineHeight: 16, fontWeight: "600", color: Colors.onFill },
});
