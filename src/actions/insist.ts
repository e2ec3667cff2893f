import { makeLoader } from "@/common/makeLoader";
import { isAnswered, type Result } from "@/common/result";
import { getEnterpriseVisit } from "@/store/enterprise/selectors";
import type { Thunk } from "@/store/types";

interface Repeated {
  loader: ReturnType<typeof makeLoader>;
  isOver: Promise<void>;
}

const underWay = new Map<unknown, Repeated>();

/**
 * Loads what no screen would ask for again, say because of an event: a failed request is repeated with growing pauses and
 * after the next connection, until the service has answered or the enterprise is left. What has the same name is repeated
 * once for all that ask for it.
 */
export const insist =
  (load: Thunk<Promise<Result<unknown>>>, name?: string): Thunk<Promise<void>> =>
  (dispatch, getState) => {
    const visit = getEnterpriseVisit(getState());
    const key = name ? `${visit}/${name}` : load;
    let repeated = underWay.get(key);
    if (!repeated) {
      let end = () => {};
      const isOver = new Promise<void>((resolve) => (end = resolve));
      const loader = makeLoader(async () => {
        // Each time: it runs once more for an event that comes during the request.
        underWay.set(key, own);
        if (!isAnswered(await dispatch(load)) && getEnterpriseVisit(getState()) === visit) return false;
        underWay.delete(key);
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
export function insistNow() {
  for (const { loader } of underWay.values()) loader.hurry();
}
