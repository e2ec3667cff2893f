import { FlatList, StyleSheet, View } from "react-native";

import { Colors, Type } from "@/constants/theme";
import { Text } from "@/platform/text";
import { Page } from "@/ui/kit/pages/Page";

import { ReleaseNotes } from "./releaseNotes";
import type { ReleaseNote } from "./releaseNotes";

/** Lists what is new in each version of the app. */
export default function FunctionIntroduction() {
  return (
    <Page title="功能介绍">
      <FlatList
        data={ReleaseNotes}
        keyExtractor={({ version }) => version}
        renderItem={({ item }) => <Release {...item} />}
        contentContainerStyle={styles.list}
      />
    </Page>
  );
}

function Release({ version, time, data }: ReleaseNote) {
  return (
    <View style={styles.release}>
      <View style={styles.pill}>
        <Text style={styles.version}>v{version}</Text>
      </View>
      <Text style={styles.time}>{time}</Text>
      <View style={styles.card}>
        {data.map(({ title, contents }, i) => (
          <View key={title}>
            <Text style={styles.title}>
              {i + 1}、{title}
            </Text>
            {contents.map((text, j) => (
              <Text key={text} style={styles.text}>
                {`      ·${text}${j === contents.length - 1 ? "。" : "；"}`}
              </Text>
            ))}
          </View>
        ))}
      </View>
    </View>
  );
}

const styles = StyleSheet.create({
  list: { paddingHorizontal: 16, paddingTop: 16, paddingBottom: 32, gap: 32 },
  release: { alignItems: "center" },
  pill: {
    paddingHorizontal: 14,
    paddingVertical: 4,
    borderRadius: 14,
    backgroundColor: Colors.primary,
  },
  version: { fontSize: 14, lineHeight: 20, fontWeight: "bold", color: Colors.onFill },
  time: { ...Type.small, marginTop: 8 },
  card: {
    alignSelf: "stretch",
    marginTop: 12,
    padding: 16,
    borderRadius: 12,
    gap: 12,
    backgroundColor: Colors.panel,
  },
  title: { fontSize: 15, lineHeight: 24, fontWeight: "bold", color: Colors.primary },
  text: { marginTop: 4, fontSize: 14, lineHeight: 22, color: Colors.text },
});
