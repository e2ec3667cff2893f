import { useEffect, useState, type ReactNode } from "react";
import { FlatList, Pressable, StyleSheet, View } from "react-native";

import { clearSearchTerms } from "@/actions/messaging/search";
import { latestOnly } from "@/actions/request";
import { loadObjectiveComputedInfos } from "@/actions/work/objectives";
import { Colors, Type } from "@/constants/theme";
import { goToScreenChannel, showOperateResult } from "@/navigation/helpers";
import { Text } from "@/platform/text";
import type { Id } from "@/records/common";
import { getCurrentEnterpriseId } from "@/store/enterprise/selectors";
import { useDispatch, useSelector } from "@/store/hooks";
import type { OpenedTerm, RecentSearchTerm } from "@/store/search/actions";
import { getRecentTerms } from "@/store/search/selectors";
import { IconButton } from "@/ui/kit/buttons/IconButton";
import { RowBoundary } from "@/ui/kit/rows/RowBoundary";

import { SearchChatRecordRow, SearchDepartmentRow, SearchStaffRow, SearchTaskRow } from "./ResultRows";
import { useAddSearchTerm } from "./useAddSearchTerm";

const MAX_KEYWORDS = 10;
const noTerms: ReadonlySet<string> = new Set();

/** Shows the recent search terms and the recently opened results, as long as the search field is empty. */
export function RecentSearchPanel({ pressKeyword }: { pressKeyword: (term: string) => void }) {
  const dispatch = useDispatch();
  const enterpriseId = useSelector(getCurrentEnterpriseId);
  const recent = useSelector((state) => getRecentTerms(state, enterpriseId));
  const keywords = recent.filter(({ type }) => type === "keyword");
  const suggestions = recent.filter(isSuggestion);
  const existingObjectives = useExistingObjectives(suggestions);

  const header = (
    <>
      <Title text="最近搜索">
        <IconButton
          accessibilityLabel="清除最近搜索"
          iconName="delete_"
          iconSize={18}
          iconColor={Colors.primary}
          onPress={() => dispatch(clearSearchTerms(enterpriseId))}
        />
      </Title>
      {keywords.length ? (
        <View style={styles.chips}>
          {keywords.slice(0, MAX_KEYWORDS).map(({ term }) => (
            <Pressable
              key={term}
              accessibilityRole="button"
              style={({ pressed }) => [styles.chip, pressed && styles.pressed]}
              onPress={() => pressKeyword(term)}
            >
              <Text numberOfLines={1} style={styles.keyword}>
                {term}
              </Text>
            </Pressable>
          ))}
        </View>
      ) : (
        <Text style={styles.none}>暂无最近搜索</Text>
      )}
      <Title text="猜你想要" />
    </>
  );
  return (
    <FlatList
      data={suggestions}
      keyExtractor={({ type, term }) => `${type}/${term}`}
      renderItem={({ item }) => (
        <RowBoundary record={item}>
          <Suggestion suggestion={item} existingObjectives={existingObjectives} />
        </RowBoundary>
      )}
      ListHeaderComponent={header}
      ListEmptyComponent={<Text style={styles.none}>暂无猜你想要</Text>}
      keyboardDismissMode="on-drag"
      keyboardShouldPersistTaps="handled"
    />
  );
}

function Suggestion({
  suggestion,
  existingObjectives,
}: {
  suggestion: OpenedTerm;
  existingObjectives: Record<Id, unknown>;
}) {
  const addSearchTerm = useAddSearchTerm(false);
  const shared = { terms: noTerms, addSearchTerm };
  switch (suggestion.type) {
    case "channel":
      return <SearchTaskRow item={suggestion.data} {...shared} />;
    case "department":
      return <SearchDepartmentRow item={suggestion.data} {...shared} />;
    case "staff":
      return <SearchStaffRow item={suggestion.data} {...shared} />;
    case "chattingRecord":
      if (suggestion.data.channel_type === "Objective" && !existingObjectives[suggestion.data.channel_id])
        return null;
      return (
        <SearchChatRecordRow
          item={suggestion.data}
          terms={new Set(suggestion.term.split(","))}
          addSearchTerm={addSearchTerm}
          onOpen={({ channel_id }) => goToScreenChannel({ channelId: channel_id })}
        />
      );
  }
}

/** Entries without a record, such as those saved by an older version, cannot be opened. */
const isSuggestion = (entry: RecentSearchTerm): entry is OpenedTerm =>
  entry.type !== "keyword" && !!entry.data;

/** Loads which of the suggested objectives still exist, because deleted ones are not suggested. */
function useExistingObjectives(suggestions: OpenedTerm[]) {
  const dispatch = useDispatch();
  const [existing, setExisting] = useState<Record<Id, unknown>>({});
  const [ids] = useState(() => [
    ...new Set(
      suggestions.flatMap((suggestion) =>
        suggestion.type === "chattingRecord" && suggestion.data.channel_type === "Objective"
          ? suggestion.data.channel_id
          : [],
      ),
    ),
  ]);
  useEffect(() => {
    if (!ids.length) return;
    const latest = latestOnly();
    void latest(dispatch(loadObjectiveComputedInfos(ids))).then((result) => {
      if (result?.data) setExisting(result.data.data ?? {});
      else if (result) void showOperateResult(false, "获取目标计算信息失败");
    });
    return latest.cancel;
  }, [dispatch, ids]);
  return existing;
}

const Title = ({ text, children }: { text: string; children?: ReactNode }) => (
  <View style={styles.title}>
    <Text accessibilityRole="header" style={styles.titleText}>
      {text}
    </Text>
    {children}
  </View>
);

const styles = StyleSheet.create({
  title: {
    minHeight: 48,
    paddingHorizontal: 16,
    flexDirection: "row",
    alignItems: "center",
    justifyContent: "space-between",
  },
  titleText: { ...Type.body, fontWeight: "bold" },
  chips: { paddingHorizontal: 16, paddingBottom: 8, flexDirection: "row", flexWrap: "wrap", gap: 8 },
  chip: {
    maxWidth: "100%",
    paddingHorizontal: 12,
    paddingVertical: 6,
    borderRadius: 14,
    backgroundColor: Colors.panel,
  },
  pressed: { backgroundColor: Colors.pressed },
  keyword: Type.note,
  none: { ...Type.note, paddingHorizontal: 16, paddingBottom: 12 },
});
