import { Pressable, StyleSheet, View } from "react-native";

import { splitCharacters } from "@/common/characters";
import { KeyWord } from "@/constants/general";
import { Colors, ElementColors, Type } from "@/constants/theme";
import { Text } from "@/platform/text";
import type { SlashCommand } from "@/records/messaging";
import { useGuardedPress } from "@/ui/kit/buttons/useGuardedPress";
import { HighlightedText } from "@/ui/text/HighlightedText";

interface Props {
  command: SlashCommand;
  /** The search term, which is highlighted. */
  term?: string;
  /** Called with the text that runs the command. */
  handleTextChange: (text: string) => void;
}

export function CommandItem({ command, term = "", handleTextChange }: Props) {
  const { display_name, input_hint, input_desc, props } = command;
  const choose = useGuardedPress(() => handleTextChange(`${KeyWord.CommandKey}${display_name} `));
  const terms = new Set(splitCharacters(term.trim()));
  return (
    <Pressable
      accessibilityRole="button"
      disabled={props.forbidden}
      onPress={choose}
      style={({ pressed }) => [styles.row, (pressed || props.forbidden) && styles.grey]}
    >
      <View style={styles.line}>
        <Text style={styles.name}>
          {KeyWord.CommandKey}
          <HighlightedText text={display_name} terms={terms} />
        </Text>
        {input_hint !== "无" && (
          <Text numberOfLines={1} style={styles.hint}>
            {input_hint}
          </Text>
        )}
      </View>
      <Text style={styles.description}>
        <HighlightedText text={input_desc} terms={terms} />
        {props.forbidden && "（该事务不可用）"}
      </Text>
    </Pressable>
  );
}

const styles = StyleSheet.create({
  row: {
    padding: 16,
    borderBottomWidth: 1,
    borderBottomColor: ElementColors.rowLine,
    backgroundColor: Colors.surface,
  },
  grey: { backgroundColor: ElementColors.unavailable },
  line: { flexDirection: "row", alignItems: "flex-end", gap: 5 },
  name: Type.row,
  hint: { flexShrink: 1, color: Colors.textWeak },
  description: { marginTop: 4, fontSize: 13, color: Colors.hint },
});
