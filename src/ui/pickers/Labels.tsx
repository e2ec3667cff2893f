import { useState } from "react";
import { Pressable, StyleSheet } from "react-native";

import { createLabel, loadLabels, searchLabels } from "@/actions/work/labels";
import { Colors, ElementColors, Type } from "@/constants/theme";
import { alert } from "@/navigation/alert";
import type { Answer } from "@/navigation/askFor";
import { showOperateResult } from "@/navigation/helpers";
import type { ScreenProps } from "@/navigation/nav";
import { Text } from "@/platform/text";
import type { Label } from "@/records/tasks";
import { duplicateArray } from "@/store/dataHelpers";
import { useDispatch } from "@/store/hooks";
import { SearchBar } from "@/ui/kit/bars/SearchBar";
import { ClickableText } from "@/ui/kit/buttons/ClickableText";
import { useGuardedPress } from "@/ui/kit/buttons/useGuardedPress";
import { IconFont } from "@/ui/kit/icons/IconFont";
import { Page } from "@/ui/kit/pages/Page";
import { PagedList } from "@/ui/kit/pages/PagedList";
import { usePages } from "@/ui/kit/pages/usePages";

interface Props {
  type: Label["type"];
  /** The word for this kind of label, such as "单位". */
  subTitle: string;
  /** The current label. */
  name?: string;
  /** The label that comes first in the list. */
  preferentLabel?: string;
  answer: Answer<string>;
}

const MAX_LENGTHS: Record<Label["type"], number> = { GoalUnit: 4, CustomStatus: 8 };

/** Lets the user choose a short name, such as the unit of a goal, or create a new one. */
export default function Labels({ type, subTitle, name, preferentLabel, answer }: ScreenProps<Props>) {
  const dispatch = useDispatch();
  const [selected, select] = useState("");
  /** Null while the search is closed. */
  const [text, setText] = useState<string | null>(null);
  const isSearching = text !== null;
  /** Also clears the selection, because the selected label may be missing from the new results. */
  const search = (next: string | null) => {
    setText(next);
    select("");
  };
  const term = text?.trim() ?? "";
  const all = usePages(type, () => dispatch(loadLabels(type)), 0, Infinity);
  const results = usePages(
    term || null,
    (query: string) => dispatch(searchLabels(type, query)),
    300,
    Infinity,
  );

  const [created, setCreated] = useState<string[]>([]);
  const [isCreating, setCreating] = useState(false);
  const create = useGuardedPress(async () => {
    const maxLength = MAX_LENGTHS[type];
    if (term.length > maxLength)
      return alert(`新增${subTitle}失败`, `${subTitle}的长度不能大于${maxLength}个字符`);
    setCreating(true);
    const { error } = await dispatch(createLabel(type, term));
    setCreating(false);
    if (error) return void showOperateResult(false, "请稍后重试");
    setText(null);
    setCreated([term, ...created]);
    select(term);
  });

  const toNames = (labels: readonly Label[] | null) => labels?.map((label) => label.name) ?? [];
  const first = toNames(all.items).filter((other) => other === preferentLabel);
  const names = duplicateArray(
    isSearching ? toNames(results.items) : [...created, ...first, ...toNames(all.items)],
  );
  const isNew = isSearching && term !== "" && !selected && !names.includes(term);
  const canConfirm = selected !== "" && selected !== name;
  const pages = isSearching ? results : all;
  return (
    <Page
      title={`选择${subTitle}`}
      backText="取消"
      right={
        isNew ? (
          // Disabled as long as the search can still find a label with this name.
          <ClickableText
            text="新增"
            clickable={!!results.items || results.hasFailed}
            processing={isCreating}
            pressFunc={create}
          />
        ) : (
          <ClickableText clickable={canConfirm} pressFunc={() => answer.submit(selected)} />
        )
      }
    >
      <SearchBar
        active={isSearching}
        value={text ?? ""}
        placeholder={`请搜索${subTitle}, 新建${subTitle}请点击新增`}
        onActive={() => search("")}
        onChangeText={search}
        onDelete={() => search("")}
        onCancelButtonPress={() => search(null)}
        marginTop={9}
        marginBottom={9}
      />
      {(!isSearching || term !== "") && (
        <PagedList
          pages={{ ...pages, items: pages.items && names }}
          emptyText={subTitle}
          keyExtractor={getKey}
          extraData={selected}
          keyboardShouldPersistTaps="handled"
          renderItem={({ item }) => (
            <LabelRow name={item} isChosen={item === (selected || name)} onPress={select} />
          )}
        />
      )}
    </Page>
  );
}

const getKey = (name: string) => name;

interface RowProps {
  name: string;
  isChosen: boolean;
  onPress: (name: string) => void;
}

const LabelRow = ({ name, isChosen, onPress }: RowProps) => (
  <Pressable
    accessibilityRole="radio"
    aria-checked={isChosen}
    style={({ pressed }) => [styles.row, pressed && styles.pressed]}
    onPress={() => onPress(name)}
  >
    <Text numberOfLines={1} style={styles.name}>
      {name}
    </Text>
    {isChosen && <IconFont name="wanchengicon" size={18} color={ElementColors.done} />}
  </Pressable>
);

const styles = StyleSheet.create({
  row: {
    height: 57,
    marginHorizontal: 16,
    flexDirection: "row",
    alignItems: "center",
    borderBottomWidth: StyleSheet.hairlineWidth,
    borderBottomColor: Colors.line,
  },
  pressed: { backgroundColor: Colors.pressed },
  name: { ...Type.row, flex: 1 },
});
