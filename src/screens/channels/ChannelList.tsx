import { useEffect, useState } from "react";
import { StyleSheet } from "react-native";

import { cleanUnreadChannelList } from "@/actions/messaging/channels";
import { Colors } from "@/constants/theme";
import { CHANNEL_TAB, NavigationTabs, showSearchModal } from "@/navigation/helpers";
import { onNavigation } from "@/navigation/nav";
import { getCurrentEnterpriseId } from "@/store/enterprise/selectors";
import { useDispatch, useSelector } from "@/store/hooks";
import { getEnterprisePostSummaries } from "@/store/posts/selectors";
import { LeftTabBar } from "@/ui/kit/bars/LeftTabBar";
import { SearchBar } from "@/ui/kit/bars/SearchBar";
import { useGuardedPress } from "@/ui/kit/buttons/useGuardedPress";
import { ScreenContainer } from "@/ui/kit/pages/ScreenContainer";

import { channelLists } from "./channelLists";
import { PostChannelList } from "./PostChannelList";

type TabKey = keyof typeof channelLists;

/** The message tab, with lists of all channels, of those with unread posts, and of those that mention the user. */
export default function ChannelList() {
  const dispatch = useDispatch();
  const enterpriseId = useSelector(getCurrentEnterpriseId);
  const summary = useSelector((state) => getEnterprisePostSummaries(state)[enterpriseId]);
  const [currentTabKey, setCurrentTabKey] = useState<TabKey>("total");
  const search = useGuardedPress(() => showSearchModal());

  // A channel that was read stays in the unread lists until the user switches tabs: no row vanishes under the finger.
  const selectTab = (key: TabKey) => {
    dispatch(cleanUnreadChannelList());
    setCurrentTabKey(key);
  };
  useEffect(
    () =>
      onNavigation("tabSelected", ({ unselectedTabIndex }) => {
        if (NavigationTabs[unselectedTabIndex] === CHANNEL_TAB) dispatch(cleanUnreadChannelList());
      }),
    [dispatch],
  );

  return (
    <ScreenContainer>
      <SearchBar
        placeholder="搜索名称"
        inactiveIconColor={Colors.textWeak}
        extraSearchAreaStyle={styles.search}
        extraSearchAreaTextInactiveStyle={styles.hint}
        marginTop={6}
        marginBottom={6}
        marginLeft={16}
        marginRight={16}
        onActive={search}
      />
      <LeftTabBar
        tabList={[
          { key: "total", text: "全部" },
          { key: "unread", text: `未读 (${summary?.unread_count ?? 0})` },
          { key: "mention", text: `@我 (${summary?.unread_mention_count ?? 0})` },
        ]}
        currentTabKey={currentTabKey}
        onSelect={selectTab}
      />
      <PostChannelList key={`${enterpriseId}/${currentTabKey}`} list={channelLists[currentTabKey]} />
    </ScreenContainer>
  );
}

const styles = StyleSheet.create({
  search: {
    height: 32,
    paddingLeft: 12,
    justifyContent: "flex-start",
    borderRadius: 8,
    backgroundColor: Colors.panel,
  },
  hint: { fontSize: 15, color: Colors.textWeak },
});
