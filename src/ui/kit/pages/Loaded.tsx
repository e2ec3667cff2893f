import { useEffect, useState, type ReactNode } from "react";

import type { Result } from "@/common/result";

import { LoadState } from "./LoadState";
import { useLoad } from "./useLoad";

interface Props<T> {
  value: T | null | undefined;
  /** Called when the screen opens, and whenever the value disappears. */
  load: () => Promise<Result<unknown>>;
  /** A value that the request depends on. When it changes, `load` is called again. */
  reloadKey?: unknown;
  /** Names the data in the placeholder for an empty response. */
  emptyText?: string;
  children: (value: T) => ReactNode;
}

/** Renders content that needs a record or a whole list. Until that is loaded, shows a spinner, or "重试" on failure. */
export function Loaded<T>({ value, load, reloadKey, emptyText, children }: Props<T>) {
  const request = useLoad(load);
  const { loader } = request;
  const isMissing = value === null || value === undefined;
  // Only the loss of the value triggers a new request, not its arrival.
  const [{ wasMissing, losses }, setKnown] = useState({ wasMissing: isMissing, losses: 0 });
  if (wasMissing !== isMissing) setKnown({ wasMissing: isMissing, losses: isMissing ? losses + 1 : losses });
  useEffect(() => loader.start(), [losses, reloadKey, loader]);

  return isMissing ? <LoadState load={request} emptyText={emptyText} /> : children(value);
}
