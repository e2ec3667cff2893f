import { useMemo } from "react";

import { Client1 } from "@/client/client1";
import { getConfig } from "@/store/general/selectors";
import { useSelector } from "@/store/hooks";
import type { RootState } from "@/store/types";
import { getServerUrl } from "@/store/views/selectors";

const getImageRoot = (state: RootState) =>
  `${getServerUrl(state).replace(/\/$/, "")}${getConfig(state).ImagePrefix ?? ""}/`;

/** Returns the source of an image by its URL. Images of the app's own service require an authorization header. */
export const imageSource = (uri: string) => ({ uri, headers: Client1.getAuthHeaders(uri) });

/** Returns the source of an image by its path in a record, such as `avatar.small`. Undefined without a path. */
export function useImageSource(path: string | undefined) {
  const root = useSelector(getImageRoot);
  return useMemo(() => (path ? imageSource(root + path) : undefined), [root, path]);
}
