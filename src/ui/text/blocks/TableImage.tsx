import { useState } from "react";
import { StyleSheet } from "react-native";

import { useIntl } from "@/i18n/IntlProvider";
import type { ScreenProps } from "@/navigation/nav";
import { imageSource as toSource } from "@/ui/kit/icons/imageSource";
import { LoadFailed } from "@/ui/kit/pages/LoadFailed";
import { Page } from "@/ui/kit/pages/Page";
import { RetryingImage } from "@/ui/media/RetryingImage";

/** Shows a picture that is linked in a table. */
export default function TableImage({ imageSource }: ScreenProps<{ imageSource: string }>) {
  const title = useIntl().formatMessage({ id: "mobile.routes.tableImage", defaultMessage: "Image" });
  const [hasFailed, setFailed] = useState(false);
  return (
    <Page title={title}>
      {hasFailed ? (
        <LoadFailed onRetry={() => setFailed(false)} />
      ) : (
        <RetryingImage
          source={toSource(imageSource)}
          contentFit="contain"
          accessibilityLabel={title}
          onError={() => setFailed(true)}
          style={styles.picture}
        />
      )}
    </Page>
  );
}

const styles = StyleSheet.create({ picture: { flex: 1 } });
