import type { ReactNode } from "react";
import { StyleSheet, View } from "react-native";

import { Colors, Type } from "@/constants/theme";
import { Text } from "@/platform/text";
import { useGuardedPress } from "@/ui/kit/buttons/useGuardedPress";
import { IconFont } from "@/ui/kit/icons/IconFont";
import { SelectableRow } from "@/ui/kit/rows/SelectableRow";

interface Props {
  picture: ReactNode;
  title: string;
  /** The text under the title. */
  note?: string;
  /** The text at the right end. */
  value?: string;
  /** Set to false for rows that act in place instead of opening a page. */
  chevron?: boolean;
  divider?: boolean;
  onPress: () => void;
}

/** A row on the user's own page and in the settings. */
export function MenuRow({ picture, title, note, value, chevron = true, divider = true, onPress }: Props) {
  const press = useGuardedPress(onPress);
  return (
    <SelectableRow
      avatar={picture}
      avatarBlockStyle={styles.picture}
      description={
        <View style={styles.texts}>
          <Text style={styles.title}>{title}</Text>
          {note && <Text style={styles.note}>{note}</Text>}
        </View>
      }
      sternIcon={
        <>
          {value && (
            <Text numberOfLines={1} style={styles.value}>
              {value}
            </Text>
          )}
          {chevron && <IconFont name="choice" size={17} color={Colors.icon} />}
        </>
      }
      drawBottomBorder={divider}
      extraDescriptionBlockStyle={styles.content}
      holdLineAction={press}
    />
  );
}

const styles = StyleSheet.create({
  picture: { marginRight: 0 },
  content: { height: "auto", minHeight: 54, paddingVertical: 12 },
  texts: { flex: 1 },
  title: { fontSize: 16, color: Colors.text },
  note: { ...Type.small, marginTop: 4, paddingRight: 8, lineHeight: 18 },
  value: { ...Type.note, maxWidth: "55%", marginHorizontal: 8 },
});
