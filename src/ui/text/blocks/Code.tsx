import { ScrollView, StyleSheet, View } from "react-native";

import type { ScreenProps } from "@/navigation/nav";
import { Text } from "@/platform/text";
import { Page } from "@/ui/kit/pages/Page";

import { LineNumbers } from "./LineNumbers";
import { textStyles } from "./messageStyles";

/** A whole code block. */
export default function Code({ title, content }: ScreenProps<{ title: string; content: string }>) {
  return (
    <Page title={title}>
      <ScrollView>
        <View style={styles.block}>
          <LineNumbers count={content.split("\n").length} textStyle={textStyles.codeBlock} />
          <ScrollView horizontal>
            <Text style={[textStyles.codeBlock, styles.code]}>{content}</Text>
          </ScrollView>
        </View>
      </ScrollView>
    </Page>
  );
}

const styles = StyleSheet.create({
  block: { flexDirection: "row" },
  code: { padding: 6 },
});
