import { useState } from "react";
import { Pressable, StyleSheet, View } from "react-native";

import { getIndustries, getIndustriesTree } from "@/actions/organisation/industries";
import type { IndustryNode } from "@/client/routes/system";
import { Colors, Type } from "@/constants/theme";
import type { Answer } from "@/navigation/askFor";
import { showModal } from "@/navigation/helpers";
import type { ScreenProps } from "@/navigation/nav";
import { Text } from "@/platform/text";
import type { Industry as IndustryRecord } from "@/records/organisation";
import { useDispatch } from "@/store/hooks";
import { SearchBar } from "@/ui/kit/bars/SearchBar";
import { useGuardedPress } from "@/ui/kit/buttons/useGuardedPress";
import { Page } from "@/ui/kit/pages/Page";
import { PagedList } from "@/ui/kit/pages/PagedList";

import { useIndustries } from "./useIndustries";

/** Lets the user choose an industry of the third level, through the levels above it or by its name. */
export default function Industry({ answer }: ScreenProps<{ answer: Answer<IndustryRecord> }>) {
  const dispatch = useDispatch();
  const [chosenCode, setChosenCode] = useState<string>();
  const topLevel = useIndustries("0", (code) => dispatch(getIndustries(code)));
  const activeCode = chosenCode ?? topLevel.items?.[0]?.code ?? null;
  const lowerLevels = useIndustries(activeCode, (code) => dispatch(getIndustriesTree(code)));
  const choose = useGuardedPress((industry: IndustryRecord) => answer.submit(industry));
  const search = useGuardedPress(() => showModal("IndustrySearch", { answer }));

  return (
    <Page title="行业选择">
      <SearchBar onActive={search} marginTop={4} marginBottom={8} />
      <View style={styles.panes}>
        <View style={styles.first}>
          <PagedList
            pages={topLevel}
            emptyText="行业"
            keyExtractor={({ code }) => code}
            extraData={activeCode}
            renderItem={({ item: { code, name } }) => (
              <FirstLevel name={name} isActive={code === activeCode} onPress={() => setChosenCode(code)} />
            )}
          />
        </View>
        <View style={styles.below}>
          {activeCode !== null && (
            <PagedList
              pages={lowerLevels}
              emptyText="行业"
              keyExtractor={({ data }) => data.code}
              renderItem={({ item }) => <SecondLevel node={item} choose={choose} />}
            />
          )}
        </View>
      </View>
    </Page>
  );
}

interface FirstProps {
  name: string;
  isActive: boolean;
  onPress: () => void;
}

const FirstLevel = ({ name, isActive, onPress }: FirstProps) => (
  <Pressable accessibilityRole="button" onPress={onPress} style={[styles.row, isActive && styles.active]}>
    {isActive && <View style={styles.bar} />}
    <Text numberOfLines={2} style={[styles.name, isActive && styles.activeName]}>
      {name}
    </Text>
  </Pressable>
);

const SecondLevel = ({
  node,
  choose,
}: {
  node: IndustryNode;
  choose: (industry: IndustryRecord) => void;
}) => (
  <View style={styles.group}>
    <Text numberOfLines={1} style={styles.name}>
      {node.data.name}
    </Text>
    <View style={styles.box}>
      {node.children?.map(({ data }) => (
        <Text
          key={data.code}
          accessibilityRole="button"
          style={styles.third}
          onPress={() => choose({ code: data.code, name: data.name })}
        >
          {data.name}
        </Text>
      ))}
    </View>
  </View>
);

const styles = StyleSheet.create({
  panes: { flex: 1, flexDirection: "row" },
  first: { flex: 2 },
  below: { flex: 5, backgroundColor: Colors.panel },
  row: { minHeight: 52, paddingHorizontal: 12, paddingVertical: 8, justifyContent: "center" },
  active: { backgroundColor: Colors.panel },
  bar: {
    position: "absolute",
    left: 0,
    width: 3,
    height: 20,
    borderRadius: 2,
    backgroundColor: Colors.primary,
  },
  name: { ...Type.note, lineHeight: 20 },
  activeName: { fontWeight: "bold", color: Colors.primary },
  group: { paddingHorizontal: 12, paddingTop: 12, gap: 8 },
  box: {
    minHeight: 24,
    paddingHorizontal: 12,
    paddingVertical: 4,
    borderRadius: 8,
    flexDirection: "row",
    flexWrap: "wrap",
    columnGap: 20,
    backgroundColor: Colors.surface,
  },
  third: { ...Type.body, lineHeight: 40 },
});
