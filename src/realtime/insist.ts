import { makeLoader } from "@/common/makeLoader";
import { isAnswered, type Result } from "@/common/result";
import { getEnterpriseVisit } from "@/store/enterprise/selectors";
import type { Thunk } from "@/store/types";

const loaders = new Set<ReturnType<typeof makeLoader>>();

/**
 * Loads what an event asks for. No screen would ask again: a failed request is repeated with growing pauses and after
 * the next connection, until the service has answered or the enterprise is left.
 */
export const insist =
  (load: Thunk<Promise<Result<unknown>>>): Thunk<Promise<void>> =>
  (dispatch, getState) =>
    new Promise((resolve) => {
      const visit = getEnterpriseVisit(getState());
      const loader = makeLoader(async () => {
        const isOver = isAnswered(await dispatch(load)) || getEnterpriseVisit(getState()) !== visit;
        if (isOver) {
          loaders.delete(loader);
          resolve();
        }
        return isOver;
      });
      loaders.add(loader);
      loader.start();
    });

/** Ends the pauses: the connection is back. */
export function insistNow() {
  for (const loader of loaders) loader.hurry();
}
