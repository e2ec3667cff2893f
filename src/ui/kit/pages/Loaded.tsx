import { useEffect, type ReactNode } from "react";

import type { Result } from "@/common/result";

import { LoadFailed } from "./LoadFailed";
import { CenteredLoading } from "./Loading";
import { NoDataPlaceholder } from "./NoDataPlaceholder";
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
  const { status, loader, retry } = useLoad(load);
  const isMissing = value === null || value === undefined;
  useEffect(() => loader.start(), [isMissing, of, loader]);

  if (!isMissing) return children(value);
  if (status === "failed") return <LoadFailed onRetry={retry} />;
  return status === "loaded" ? <NoDataPlaceholder value={emptyText} /> : <CenteredLoading />;
}
