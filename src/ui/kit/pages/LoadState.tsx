import { LoadFailed } from "./LoadFailed";
import { CenteredLoading } from "./Loading";
import { NoDataPlaceholder } from "./NoDataPlaceholder";
import type { Load } from "./useLoad";

interface Props {
  load: Pick<Load, "status" | "retry">;
  /** Names the data in the placeholder for an empty response. */
  emptyText?: string;
}

/** Shown instead of the data of a request: a spinner, a failure with "重试", or a placeholder if there is no data. */
export function LoadState({ load: { status, retry }, emptyText }: Props) {
  if (status === "failed") return <LoadFailed onRetry={retry} />;
  return status === "loaded" ? <NoDataPlaceholder value={emptyText} /> : <CenteredLoading />;
}
