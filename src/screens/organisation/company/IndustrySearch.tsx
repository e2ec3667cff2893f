import { useMemo, useState } from "react";
import { Pressable, StyleSheet } from "react-native";

import { searchIndustries } from "@/actions/organisation/industries";
import { splitCharacters } from "@/common/characters";
import { Colors, Type } from "@/constants/theme";
import type { Answer } from "@/navigation/askFor";
import { leave, type ScreenProps } from "@/navigation/nav";
import { Text } from "@/platform/text";
import type { Industry } from "@/records/organisation";
import { useDispatch } from "@/store/hooks";
import { SearchBar } from "@/ui/kit/bars/SearchBar";
import { useGuardedPress } from "@/ui/kit/buttons/useGuardedPress";
import { PagedList } from "@/ui/kit/pages/PagedList";
import { ScreenContainer } from "@/ui/kit/pages/ScreenContainer";
import { HighlightedText } from "@/ui/text/HighlightedText";

import { useIndustries } from "./useIndustries";

interface Props {
  /** The answer of the screen below, which closes together with this one. */
  answer: Answer<Industry>;
}

/** Finds an industry of the third level by its name. */
export default function IndustrySearch({ componentId, answer }: ScreenProps<Props>) {
  const dispatch = useDispatch();
  const [text, setText] = useState("");
  const term = text.trim();
  const results = useIndustries(term || null, (query) => dispatch(searchIndustries(query)), 300);
  const characters = useMemo(() => new Set(splitCharacters(term)), [term]);
  const choose = useGuardedPress((industry: Industry) => answer.submit(industry));

  return (
    <ScreenContainer>
      <SearchBar
        active
        value={text}
        onChangeText={setText}
        onDelete={() => setText("")}
        onCancelButtonPress={() => leave(componentId)}
        marginTop={4}
        marginBottom={4}
      />
      {term !== "" && (
        <PagedList
          pages={results}
          emptyText="相关行业"
          keyboardDismissMode="on-drag"
          keyboardShouldPersistTaps="handled"
          keyExtractor={([, { code }]) => code}
          renderItem={({ item: [parent, { code, name }] }) => (
            <Pressable
              accessibilityRole="button"
              onPress={() => choose({ code, name })}
              style={({ pressed }) => [styles.row, pressed && styles.pressed]}
            >
              <HighlightedText text={name} terms={characters} style={styles.name} />
              <Text numberOfLines={1} style={styles.parent}>
                {parent?.name}
              </Text>
            </Pressable>
          )}
        />
      )}
    </ScreenContainer>
  );
}

const styles = StyleSheet.create({
  row: {
    marginHorizontal: 16,
    paddingVertical: 12,
    gap: 4,
    borderBottomWidth: StyleSheet.hairlineWidth,
    borderBottomColor: Colors.line,
  },
  pressed: { opacity: 0.5 },
  name: { fontSize: Type.row.fontSize },
  parent: Type.small,
});
