import { useEffect, useMemo, useState } from "react";
import { StyleSheet, View } from "react-native";

import { loadStaffViewsIfNeed } from "@/actions/organisation/staffs";
import { getTaskTemplateList, searchTaskTemplateList } from "@/actions/work/templates";
import { alert } from "@/navigation/alert";
import { useScreenSize } from "@/navigation/column";
import type { ScreenProps } from "@/navigation/nav";
import type { TaskTemplate } from "@/records/tasks";
import { useDispatch, useSelector } from "@/store/hooks";
import { getUserAuthorisedTokens } from "@/store/roles/selectors";
import { LeftTabBar } from "@/ui/kit/bars/LeftTabBar";
import { CenteredLoading } from "@/ui/kit/pages/Loading";
import { PagedList } from "@/ui/kit/pages/PagedList";
import { ScreenContainer } from "@/ui/kit/pages/ScreenContainer";
import { usePages } from "@/ui/kit/pages/usePages";
import { NameSearchBar } from "@/ui/tasks/NameSearchBar";

import { TemplateCard } from "./TemplateCard";

const PAGE_SIZE = 20;
const PUBLIC = { key: "BusinessTemplateKey", text: "公共模板" } as const;
const OWN = { key: "EnterpriseTemplateKey", text: "企业模板" } as const;
type Tab = typeof PUBLIC.key | typeof OWN.key;

interface Props {
  /** Set to false inside another screen, which already has safe areas and a way back. */
  safeAreaViewOn?: boolean;
}

/** Lists templates for whole task trees, with a search. */
export default function TaskTemplateLibrary({ safeAreaViewOn = true }: ScreenProps<Props>) {
  const mayUseOwn = useSelector((state) =>
    Boolean(getUserAuthorisedTokens(state)?.has("task-template-page-use")),
  );
  const [text, setText] = useState("");
  // A new object for each search, so that late results of the previous search are dropped.
  const search = useMemo(() => ({ term: text.trim() }), [text]);

  const [chosen, setChosen] = useState<Tab>();
  const [couldUseOwnInitially] = useState(mayUseOwn);
  const current = mayUseOwn ? chosen : PUBLIC.key;
  const publicPages = useTemplates(true, search, current !== OWN.key);
  const ownPages = useTemplates(false, search, current === OWN.key || (couldUseOwnInitially && !chosen));

  // The company's own templates are shown first, if there are any.
  const areFirstPagesSettled = [publicPages, ownPages].every(({ items, hasFailed }) => items || hasFailed);
  if (!chosen && (areFirstPagesSettled || !couldUseOwnInitially))
    setChosen(couldUseOwnInitially && ownPages.items?.length ? OWN.key : PUBLIC.key);

  const content = (
    <>
      <NameSearchBar value={text} onChangeText={setText} cancelDisplayed={safeAreaViewOn} />
      <LeftTabBar
        tabList={mayUseOwn ? [PUBLIC, OWN] : [PUBLIC]}
        currentTabKey={current ?? PUBLIC.key}
        onSelect={setChosen}
      />
      {current ? (
        <TemplateGrid
          key={current}
          pages={current === OWN.key ? ownPages : publicPages}
          isPublic={current === PUBLIC.key}
        />
      ) : (
        <CenteredLoading />
      )}
    </>
  );
  return safeAreaViewOn ? (
    <ScreenContainer>{content}</ScreenContainer>
  ) : (
    <View style={styles.part}>{content}</View>
  );
}

/** Loads the templates of one tab. A new search waits until the tab is shown. */
function useTemplates(isPublic: boolean, search: { term: string }, isShown: boolean) {
  const dispatch = useDispatch();
  const [activeSearch, setActiveSearch] = useState(isShown ? search : null);
  if (isShown && activeSearch !== search) setActiveSearch(search);

  const loadPage = async ({ term }: { term: string }, loadedItems: readonly TaskTemplate[]) => {
    const result = await dispatch(
      term
        ? searchTaskTemplateList(term, loadedItems.length, PAGE_SIZE, isPublic)
        : getTaskTemplateList(loadedItems.at(-1)?.update_at ?? 0, PAGE_SIZE, isPublic),
    );
    const creatorIds = result.data?.map(({ creator_id }) => creator_id) ?? [];
    if (creatorIds.length) void dispatch(loadStaffViewsIfNeed([...new Set(creatorIds)]));
    return result;
  };
  const pages = usePages(activeSearch, loadPage, 0, PAGE_SIZE);
  // Only for further pages: when the first page fails, the error is shown in place of the list.
  const hasLostPage = pages.hasFailed && !!pages.items;
  useEffect(() => {
    if (hasLostPage) alert("系统繁忙，请稍后再试");
  }, [hasLostPage]);
  return pages;
}

const MARGIN = 16;
const GAP = 15;

function TemplateGrid({ pages, isPublic }: { pages: ReturnType<typeof useTemplates>; isPublic: boolean }) {
  const { width } = useScreenSize();
  const itemWidth = (width - 2 * MARGIN - GAP) / 2;
  return (
    <PagedList
      pages={pages}
      numColumns={2}
      keyExtractor={({ id }) => String(id)}
      keyboardDismissMode="on-drag"
      keyboardShouldPersistTaps="handled"
      columnWrapperStyle={styles.row}
      contentContainerStyle={styles.grid}
      renderItem={({ item }) => <TemplateCard item={item} itemWidth={itemWidth} isPublic={isPublic} />}
    />
  );
}

const styles = StyleSheet.create({
  part: { flex: 1 },
  // Leaves room for the round button, which floats over the end of the list in the first tab.
  grid: { paddingHorizontal: MARGIN, paddingTop: 10, paddingBottom: 80 },
  row: { gap: GAP },
});
