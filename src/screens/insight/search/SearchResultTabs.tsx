import { useCallback, type ReactNode } from "react";
import { ScrollView, StyleSheet, View } from "react-native";

import type { PostSearchSummary } from "@/client/routes/messaging";
import { Colors } from "@/constants/theme";
import { LeftTabBar } from "@/ui/kit/bars/LeftTabBar";
import { useGuardedPress } from "@/ui/kit/buttons/useGuardedPress";
import { LoadFailed } from "@/ui/kit/pages/LoadFailed";
import { CenteredLoading } from "@/ui/kit/pages/Loading";
import { PagedList, type PagesView } from "@/ui/kit/pages/PagedList";
import { RowBoundary } from "@/ui/kit/rows/RowBoundary";

import { SearchChatRecordRow, SearchDepartmentRow, SearchStaffRow, SearchTaskRow } from "./ResultRows";
import { SearchEmptyText } from "./SearchEmptyText";
import { SearchResultSection } from "./SearchResultSection";
import { useAddSearchTerm } from "./useAddSearchTerm";
import type { SearchedChannel, SearchResults } from "./useSearch";

const tabs = [
  { key: "all", text: "全部" },
  { key: "postSummary", text: "沟通记录" },
  { key: "channel", text: "任务" },
  { key: "staff", text: "成员" },
  { key: "department", text: "部门" },
] as const;
export type SearchTab = (typeof tabs)[number]["key"];

interface Props {
  results: SearchResults;
  tabName: SearchTab;
  selectTab: (name: SearchTab) => void;
  openChannel: (channel: SearchedChannel) => void;
}

/** Shows the results for one term: a few of each category, or all of one category. */
export function SearchResultTabs({ results, tabName, selectTab, openChannel }: Props) {
  const select = useGuardedPress(selectTab);
  const categories = useCategories(results, openChannel);
  const category = categories.find(({ key }) => key === tabName);
  return (
    <View style={styles.fill}>
      <LeftTabBar tabList={tabs} currentTabKey={tabName} onSelect={select} />
      <View style={styles.strip} />
      {category ? category.list : <AllResults categories={categories} select={select} />}
    </View>
  );
}

interface Category {
  key: SearchTab;
  pages: PagesView<unknown>;
  section: (pressMore: () => void) => ReactNode;
  list: ReactNode;
}

/** Returns the categories in the order in which they are shown. */
function useCategories(results: SearchResults, openChannel: Props["openChannel"]): Category[] {
  const { terms, tasks, records, departments, staffs } = results;
  const addSearchTerm = useAddSearchTerm(true);
  const openRecord = useCallback(
    (record: PostSearchSummary) =>
      openChannel({
        id: record.channel_id,
        name: record.channel_name,
        type: record.channel_type,
        status: record.channel_status,
        begin_at: record.channel_begin_at,
        end_at: record.channel_end_at,
      }),
    [openChannel],
  );

  const makeCategory = <T,>(
    key: SearchTab,
    pages: PagesView<T>,
    getKey: (item: T) => string,
    render: (item: T) => ReactNode,
  ): Category => ({
    key,
    pages,
    section: (pressMore) => (
      <SearchResultSection
        key={key}
        name={tabs.find((tab) => tab.key === key)!.text}
        pages={pages}
        pressMore={pressMore}
        renderItem={(item) => (
          <RowBoundary key={getKey(item)} record={item}>
            {render(item)}
          </RowBoundary>
        )}
      />
    ),
    list: (
      <PagedList
        key={key}
        pages={pages}
        keyExtractor={getKey}
        renderItem={({ item }) => <>{render(item)}</>}
        initialNumToRender={15}
        keyboardDismissMode="on-drag"
        keyboardShouldPersistTaps="handled"
        ListEmptyComponent={<SearchEmptyText noResult />}
      />
    ),
  });

  const shared = { terms, addSearchTerm };
  return [
    makeCategory(
      "postSummary",
      records,
      (record) => record.channel_id,
      (record) => <SearchChatRecordRow item={record} onOpen={openRecord} {...shared} />,
    ),
    makeCategory(
      "channel",
      tasks,
      (task) => task.id,
      (task) => <SearchTaskRow item={task} {...shared} />,
    ),
    makeCategory(
      "staff",
      staffs,
      (staff) => staff.user_id,
      (staff) => <SearchStaffRow item={staff} {...shared} />,
    ),
    makeCategory(
      "department",
      departments,
      (department) => String(department.id),
      (department) => <SearchDepartmentRow item={department} {...shared} />,
    ),
  ];
}

function AllResults({ categories, select }: { categories: Category[]; select: (name: SearchTab) => void }) {
  if (!categories.some(({ pages }) => pages.items?.length)) {
    // While a category is still loading, it is too early to say that nothing was found.
    if (categories.some(({ pages }) => !pages.items && !pages.hasFailed)) return <CenteredLoading />;
    const failed = categories.filter(({ pages }) => pages.hasFailed);
    if (failed.length) return <LoadFailed onRetry={() => failed.forEach(({ pages }) => pages.retry())} />;
    return <SearchEmptyText noResult />;
  }
  return (
    <ScrollView style={styles.sections} keyboardDismissMode="on-drag" keyboardShouldPersistTaps="handled">
      {categories.map(({ key, section }) => section(() => select(key)))}
    </ScrollView>
  );
}

const styles = StyleSheet.create({
  fill: { flex: 1 },
  strip: { height: 4, backgroundColor: Colors.panel },
  sections: { flex: 1, backgroundColor: Colors.panel },
});
