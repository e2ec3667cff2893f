import { makeLoader } from "@/common/makeLoader";
import { hasFinalResult, type Result } from "@/common/result";
import { getEnterpriseVisit } from "@/store/enterprise/selectors";
import type { Thunk } from "@/store/types";

interface Repeated {
  loader: ReturnType<typeof makeLoader>;
  isOver: Promise<void>;
}

const runningLoads = new Map<unknown, Repeated>();

/**
 * Loads what no screen would ask for again, say because of an event: a failed request is repeated with growing pauses and
 * after the next connection, until the service has answered or the enterprise is left. What has the same name is repeated
 * once for all that ask for it.
 */
export const retryUntilDone =
  (load: Thunk<Promise<Result<unknown>>>, name?: string): Thunk<Promise<void>> =>
  (dispatch, getState) => {
    const visit = getEnterpriseVisit(getState());
    const key = name ? `${visit}/${name}` : load;
    let repeated = runningLoads.get(key);
    if (!repeated) {
      let end = () => {};
      const isOver = new Promise<void>((resolve) => (end = resolve));
      const loader = makeLoader(async () => {
        // Each time: it runs once more for an event that comes during the request.
        runningLoads.set(key, own);
        if (!hasFinalResult(await dispatch(load)) && getEnterpriseVisit(getState()) === visit) return false;
        runningLoads.delete(key);
        end();
        return true;
      });
      const own = { loader, isOver };
      repeated = own;
    }
    repeated.loader.start();
    return repeated.isOver;
  };

/** Ends the pauses: the connection is back. */
export function retryAllNow() {
  for (const { loader } of runningLoads.values()) loader.retryNow();
}
