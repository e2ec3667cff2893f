import { useMemo } from "react";

import { Client1 } from "@/client/client1";
import { getConfig } from "@/store/general/selectors";
import { useSelector } from "@/store/hooks";
import type { RootState } from "@/store/types";
import { getServerUrl } from "@/store/views/selectors";

const getImageRoot = (state: RootState) =>
  `${getServerUrl(state).replace(/\/$/, "")}${getConfig(state).ImagePrefix ?? ""}/`;

/** A picture by its address; those of our own service are only given to signed-in users. */
export const imageSource = (uri: string) => ({ uri, headers: Client1.getAuthHeaders(uri) });

/** A picture by its path in a record of the service, such as `avatar.small`; nothing without a path. */
export function useImageSource(path: string | undefined) {
  const root = useSelector(getImageRoot);
  return useMemo(() => (path ? imageSource(root + path) : undefined), [root, path]);
}
