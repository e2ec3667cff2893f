import { useState } from "react";
import { StyleSheet, View } from "react-native";

import { ScreenPart } from "@/navigation/Frame";
import { dismissSpecifiedModal } from "@/navigation/helpers";
import type { ScreenProps } from "@/navigation/nav";
import { useBackOverride } from "@/navigation/useBackOverride";
import { KeyboardLayout } from "@/platform/keyboardLayout";
import { AppStatusBar } from "@/ui/kit/bars/AppStatusBar";
import { SearchBar } from "@/ui/kit/bars/SearchBar";
import { useGuardedPress } from "@/ui/kit/buttons/useGuardedPress";
import { ScreenContainer } from "@/ui/kit/pages/ScreenContainer";

import { RecentSearchPanel } from "./RecentSearchPanel";
import { SearchEmptyText } from "./SearchEmptyText";
import { SearchResultTabs, type SearchTab } from "./SearchResultTabs";
import { useAddSearchTerm } from "./useAddSearchTerm";
import { useCloseOnDisconnect } from "./useCloseOnDisconnect";
import { useSearch } from "./useSearch";

/** Searches tasks, messages, departments and people for one term. */
export default function Search({ componentId, initialValue = "" }: ScreenProps<{ initialValue?: string }>) {
  const { text, term, channel, terms, results, posts, setText, openChannel, back } = useSearch(initialValue);
  const [tabName, selectTab] = useState<SearchTab>("all");
  const addSearchTerm = useAddSearchTerm(false);
  useCloseOnDisconnect(componentId);
  useBackOverride(componentId, !!channel && back);

  const cancel = useGuardedPress(() => dismissSpecifiedModal(componentId));
  const saveTerm = useGuardedPress(() => {
    if (term) addSearchTerm({ type: "keyword", term });
  });
  const hasResults = results.terms.size > 0;
  return (
    <ScreenContainer>
      <AppStatusBar />
      <SearchBar
        active
        marginTop={8}
        marginBottom={8}
        value={text}
        showBack={!!channel}
        onBack={back}
        onChangeText={setText}
        onDelete={() => setText("")}
        onSearch={saveTerm}
        onCancelButtonPress={cancel}
      />
      <KeyboardLayout>
        {hasResults && (
          // The results stay mounted while a channel is searched, to keep their scroll positions.
          <View style={channel ? styles.covered : styles.fill}>
            <SearchResultTabs
              results={results}
              tabName={tabName}
              selectTab={selectTab}
              openChannel={openChannel}
            />
          </View>
        )}
        {!hasResults && !channel && <RecentSearchPanel pressKeyword={setText} />}
        {channel && (
          <ScreenPart
            name="FoundPosts"
            props={{ channel, posts, terms, none: <SearchEmptyText noResult={!!term} /> }}
          />
        )}
      </KeyboardLayout>
    </ScreenContainer>
  );
}

const styles = StyleSheet.create({ fill: { flex: 1 }, covered: { display: "none" } });
