import { LoadFailed } from "./LoadFailed";
import { CenteredLoading } from "./Loading";
import { NoDataPlaceholder } from "./NoDataPlaceholder";
import type { Load } from "./useLoad";

interface Props {
  load: Pick<Load, "status" | "retry">;
  /** What there is none of when nothing has come. */
  emptyText?: string;
}

/** In place of what a request is to bring. */
export function LoadState({ load: { status, retry }, emptyText }: Props) {
  if (status === "failed") return <LoadFailed onRetry={retry} />;
  return status === "loaded" ? <NoDataPlaceholder value={emptyText} /> : <CenteredLoading />;
}
