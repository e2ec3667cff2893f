import { memo } from "react";
import { StyleSheet, type StyleProp, type TextStyle } from "react-native";

import { splitCharacters } from "@/common/characters";
import { Colors } from "@/constants/theme";
import { Text } from "@/platform/text";

interface Props {
  text: string | null | undefined;
  /** The characters to highlight, as `splitCharacters` returns them. Upper and lower case differ. */
  terms: ReadonlySet<string>;
  /** Also applied to the highlighted parts, where it overrides the highlight style. */
  style?: StyleProp<TextStyle>;
}

export const HighlightedText = memo(function HighlightedText({ text, terms, style }: Props) {
  return (
    <Text style={style}>
      {splitByTerms(text ?? "", terms).map(({ at, run, hit }) =>
        hit ? (
          <Text key={at} style={[styles.hit, style]}>
            {run}
          </Text>
        ) : (
          run
        ),
      )}
    </Text>
  );
});

/** Splits a text into runs of characters that are either all in `terms` or all not. */
export function splitByTerms(text: string, terms: ReadonlySet<string>) {
  const runs: { at: number; run: string; hit: boolean }[] = [];
  splitCharacters(text).forEach((character, at) => {
    const hit = terms.has(character);
    const last = runs.at(-1);
    if (last?.hit === hit) last.run += character;
    else runs.push({ at, run: character, hit });
  });
  return runs;
}

const styles = StyleSheet.create({ hit: { color: Colors.primary } });
