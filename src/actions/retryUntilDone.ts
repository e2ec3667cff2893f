import { makeLoader } from "@/common/makeLoader";
import { hasFinalResult, type Result } from "@/common/result";
import { getEnterpriseVisit } from "@/store/enterprise/selectors";
import type { Thunk } from "@/store/types";

interface RetriedLoad {
  loader: ReturnType<typeof makeLoader>;
  isOver: Promise<void>;
}

const runningLoads = new Map<unknown, RetriedLoad>();

/**
 * Loads data that no screen would request again, for example after an event: a failed request is retried with growing
 * pauses and on the next connection, until it succeeds, the service refuses it for good, or the user leaves the
 * enterprise. Calls with the same `name` share these retries.
 */
export const retryUntilDone =
  (load: Thunk<Promise<Result<unknown>>>, name?: string): Thunk<Promise<void>> =>
  (dispatch, getState) => {
    const visit = getEnterpriseVisit(getState());
    const key = name ? `${visit}/${name}` : load;
    let runningLoad = runningLoads.get(key);
    if (!runningLoad) {
      let end = () => {};
      const isOver = new Promise<void>((resolve) => (end = resolve));
      const loader = makeLoader(async () => {
        // Set in every run, because a `start` during the request makes the loader run again after the key is deleted.
        runningLoads.set(key, newLoad);
        if (!hasFinalResult(await dispatch(load)) && getEnterpriseVisit(getState()) === visit) return false;
        runningLoads.delete(key);
        end();
        return true;
      });
      const newLoad = { loader, isOver };
      runningLoad = newLoad;
    }
    runningLoad.loader.start();
    return runningLoad.isOver;
  };

/** Retries now instead of after the pause, because the connection is back. */
export function retryAllNow() {
  for (const { loader } of runningLoads.values()) loader.retryNow();
}
