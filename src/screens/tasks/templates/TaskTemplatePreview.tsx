import { ScrollView, StyleSheet, View } from "react-native";

import { Colors, Type } from "@/constants/theme";
import { showModal } from "@/navigation/helpers";
import type { ScreenProps } from "@/navigation/nav";
import { Text } from "@/platform/text";
import type { TaskTemplate, TemplateNode } from "@/records/tasks";
import { PrimaryButton } from "@/ui/kit/buttons/PrimaryButton";
import { Page } from "@/ui/kit/pages/Page";

/** Shows which tasks a template creates. */
export default function TaskTemplatePreview({ template }: ScreenProps<{ template: TaskTemplate }>) {
  return (
    <Page title="预览模板">
      <ScrollView style={styles.outline}>
        <ScrollView horizontal contentContainerStyle={styles.rows}>
          <View>
            <Branch node={template.content} depth={0} />
          </View>
        </ScrollView>
      </ScrollView>
      <PrimaryButton
        text="使用模板"
        onPress={() => showModal("CreateTemplateTask", { templateTask: template })}
        style={styles.button}
      />
    </Page>
  );
}

function Branch({ node, depth }: { node: TemplateNode; depth: number }) {
  return (
    <>
      <View style={[styles.row, { marginLeft: depth * 16 }]}>
        <View style={styles.dot} />
        <Text style={[Type.body, !depth && styles.root]}>{node.name}</Text>
      </View>
      {node.children?.map((child, i) => (
        <Branch key={i} node={child} depth={depth + 1} />
      ))}
    </>
  );
}

const styles = StyleSheet.create({
  outline: { flex: 1 },
  rows: { padding: 16 },
  row: { flexDirection: "row", alignItems: "center", minHeight: 36 },
  dot: { width: 6, height: 6, marginRight: 8, borderRadius: 3, backgroundColor: Colors.primary },
  root: { fontWeight: "bold" },
  button: { marginHorizontal: 16, marginVertical: 12 },
});
