import { useEffect, useState, type ReactNode } from "react";

import type { Result } from "@/common/result";

import { LoadState } from "./LoadState";
import { useLoad } from "./useLoad";

interface Props<T> {
  value: T | null | undefined;
  /** Runs when the screen opens, and whenever the value has gone. */
  load: () => Promise<Result<unknown>>;
  /** What the request depends on: it runs again when that changes. */
  of?: unknown;
  /** What there is none of when nothing has come. */
  emptyText?: string;
  children: (value: T) => ReactNode;
}

/** What needs a record or a whole list. Until that is there: a spinner, or a failure with "重试". */
export function Loaded<T>({ value, load, of, emptyText, children }: Props<T>) {
  const request = useLoad(load);
  const { loader } = request;
  const isMissing = value === null || value === undefined;
  // That the value has come is no reason to ask again.
  const [{ wasMissing, losses }, setKnown] = useState({ wasMissing: isMissing, losses: 0 });
  if (wasMissing !== isMissing) setKnown({ wasMissing: isMissing, losses: isMissing ? losses + 1 : losses });
  useEffect(() => loader.start(), [losses, of, loader]);

  return isMissing ? <LoadState load={request} emptyText={emptyText} /> : children(value);
}
