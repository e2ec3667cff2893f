import { StyleSheet } from "react-native";

import { LoadFailed } from "./LoadFailed";
import type { PagesView } from "./PagedList";

/**
 * What a list that loads as it is scrolled does at its end. A page that has failed and is not repeated by itself is
 * offered there: a list reports its end once for each length, so nobody else would ask for it again.
 */
export const getPagingProps = ({
  isStuck,
  more,
  retry,
}: Pick<PagesView<unknown>, "isStuck" | "more" | "retry">) => ({
  // The notice of a failure makes the list longer, and its end is reached anew: that would ask for ever.
  onEndReached: isStuck ? undefined : more,
  ListFooterComponent: isStuck ? <LoadFailed onRetry={retry} /> : undefined,
  ListFooterComponentStyle: styles.footer,
});

const styles = StyleSheet.create({ footer: { paddingVertical: 12 } });
