import { StyleSheet } from "react-native";

import { LoadFailed } from "./LoadFailed";
import type { PagesView } from "./PagedList";

/**
 * Returns the props for the end of a list that loads more pages as the user scrolls. If a page has failed and is not
 * retried automatically, a retry button is shown: a list reports its end only once for each length, so nothing else
 * would request the page again.
 */
export const getPagingProps = ({
  isStuck,
  more,
  retry,
}: Pick<PagesView<unknown>, "isStuck" | "more" | "retry">) => ({
  // The failure notice makes the list longer, so its end is reached again: that would cause endless requests.
  onEndReached: isStuck ? undefined : more,
  ListFooterComponent: isStuck ? <LoadFailed onRetry={retry} /> : undefined,
  ListFooterComponentStyle: styles.footer,
});

const styles = StyleSheet.create({ footer: { paddingVertical: 12 } });
