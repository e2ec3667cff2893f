import type { ReactNode } from "react";
import { ScrollView, StyleSheet } from "react-native";

import { useIntl } from "@/i18n/IntlProvider";
import type { ScreenProps } from "@/navigation/nav";
import { Page } from "@/ui/kit/pages/Page";

interface Props {
  renderRows: () => ReactNode;
  tableWidth: number;
  /** Whether the table fills the width of the screen instead of using `tableWidth`. */
  renderAsFlex: boolean;
}

/** A whole table. */
export default function Table({ renderRows, tableWidth, renderAsFlex }: ScreenProps<Props>) {
  const title = useIntl().formatMessage({ id: "mobile.routes.table", defaultMessage: "Table" });
  return (
    <Page title={title}>
      <ScrollView contentContainerStyle={styles.content}>
        {renderAsFlex ? (
          renderRows()
        ) : (
          <ScrollView horizontal contentContainerStyle={{ width: tableWidth }}>
            {renderRows()}
          </ScrollView>
        )}
      </ScrollView>
    </Page>
  );
}

const styles = StyleSheet.create({ content: { padding: 12 } });
