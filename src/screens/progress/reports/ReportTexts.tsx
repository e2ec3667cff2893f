import { StyleSheet, View } from "react-native";

import { Type } from "@/constants/theme";
import { listReportTexts } from "@/domain/reportTexts";
import { Text } from "@/platform/text";
import type { ChannelReport } from "@/records/tasks";

interface Props {
  report: ChannelReport;
  /** The heading of the progress itself. */
  contentName?: string;
  colon: string;
}

/** Shows the texts of a report, each below its name. */
export const ReportTexts = ({ report, contentName, colon }: Props) =>
  listReportTexts(report, contentName).map(({ name, text }) => (
    <View key={name} style={styles.section}>
      <Text style={styles.name}>
        {name}
        {colon}
      </Text>
      <Text style={styles.text}>{text}</Text>
    </View>
  ));

const styles = StyleSheet.create({
  section: { marginTop: 12 },
  name: { ...Type.body, lineHeight: 22, fontWeight: "bold" },
  text: { ...Type.body, lineHeight: 22 },
});
