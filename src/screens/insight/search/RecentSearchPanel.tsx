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
  const guesses = recent.filter(isGuess);
  const seenObjectives = useSeenObjectives(guesses);

  const head = (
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
      data={guesses}
      keyExtractor={({ type, term }) => `${type}/${term}`}
      renderItem={({ item }) => (
        <RowBoundary record={item}>
          <Guess guess={item} seenObjectives={seenObjectives} />
        </RowBoundary>
      )}
      ListHeaderComponent={head}
      ListEmptyComponent={<Text style={styles.none}>暂无猜你想要</Text>}
      keyboardDismissMode="on-drag"
      keyboardShouldPersistTaps="handled"
    />
  );
}

function Guess({ guess, seenObjectives }: { guess: OpenedTerm; seenObjectives: Record<Id, unknown> }) {
  const addSearchTerm = useAddSearchTerm(false);
  const shared = { terms: noTerms, addSearchTerm };
  switch (guess.type) {
    case "channel":
      return <SearchTaskRow item={guess.data} {...shared} />;
    case "department":
      return <SearchDepartmentRow item={guess.data} {...shared} />;
    case "staff":
      return <SearchStaffRow item={guess.data} {...shared} />;
    case "chattingRecord":
      if (guess.data.channel_type === "Objective" && !seenObjectives[guess.data.channel_id]) return null;
      return (
        <SearchChatRecordRow
          item={guess.data}
          terms={new Set(guess.term.split(","))}
          addSearchTerm={addSearchTerm}
          onOpen={({ channel_id }) => goToScreenChannel({ channelId: channel_id })}
        />
      );
  }
}

/** Entries without a record, such as those saved by an older version, cannot be opened. */
const isGuess = (entry: RecentSearchTerm): entry is OpenedTerm => entry.type !== "keyword" && !!entry.data;

/** Loads which of the suggested objectives the service still knows, because deleted ones are not suggested. */
function useSeenObjectives(guesses: OpenedTerm[]) {
  const dispatch = useDispatch();
  const [seen, setSeen] = useState<Record<Id, unknown>>({});
  const [ids] = useState(() => [
    ...new Set(
      guesses.flatMap((guess) =>
        guess.type === "chattingRecord" && guess.data.channel_type === "Objective"
          ? guess.data.channel_id
          : [],
      ),
    ),
  ]);
  useEffect(() => {
    if (!ids.length) return;
    const latest = latestOnly();
    void latest(dispatch(loadObjectiveComputedInfos(ids))).then((result) => {
      if (result?.data) setSeen(result.data.data ?? {});
      else if (result) void showOperateResult(false, "获取目标计算信息失败");
    });
    return latest.drop;
  }, [dispatch, ids]);
  return seen;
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
