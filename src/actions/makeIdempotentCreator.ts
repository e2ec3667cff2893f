import { parseJson } from "@/common/parse";
import { isOutcomeUnknown, type Result } from "@/common/result";
import { MINUTE } from "@/constants/general";
import type { ById, Ms } from "@/records/common";
import { getKnownServerTime } from "@/store/general/selectors";
import type { RootState, Thunk } from "@/store/types";

interface CreatedRecord {
  id: string | number;
  create_at: Ms;
}

interface Creation<B, T extends CreatedRecord> {
  send: (body: B) => Thunk<Promise<Result<T>>>;
  /** Loads the newest records, which may include one whose response was lost. */
  loadNewest: (body: B) => Thunk<Promise<Result<T[]>>>;
  /** Whether the user created the record by sending `body`, which is parsed like a response. */
  isMade: (record: T, body: B, state: RootState) => boolean;
  getKnown: (state: RootState) => ById<T>;
  remove: (record: T) => Thunk<Promise<Result<unknown>>>;
}

interface Attempt<B, T> {
  body: B;
  sentAt: Ms;
  known: ById<T>;
}

/** How far the clocks of phones and of the service may differ. */
export const MAX_CLOCK_SKEW = 5 * MINUTE;

/**
 * Creates a record only once, however often the request is sent: when the connection breaks, the service may have
 * created the record although no response arrived. Each form needs its own creator.
 */
export function makeIdempotentCreator<B, T extends CreatedRecord>({
  send,
  loadNewest,
  isMade,
  getKnown,
  remove,
}: Creation<B, T>) {
  let unconfirmedAttempt: Attempt<B, T> | undefined;

  const findCreated =
    ({ body, sentAt, known }: Attempt<B, T>): Thunk<Promise<Result<T | null>>> =>
    async (dispatch, getState) => {
      const { data: newest, error } = await dispatch(loadNewest(body));
      if (error) return { error };
      const isNew = ({ id, create_at }: T) => create_at > sentAt - MAX_CLOCK_SKEW && !known[id];
      const sentBody = parseJson(JSON.stringify(body)) as B;
      return { data: newest.find((record) => isNew(record) && isMade(record, sentBody, getState())) ?? null };
    };

  return (body: B): Thunk<Promise<Result<T>>> =>
    async (dispatch, getState) => {
      if (unconfirmedAttempt) {
        const { data: existing, error } = await dispatch(findCreated(unconfirmedAttempt));
        if (error) return { error };
        if (existing && JSON.stringify(body) === JSON.stringify(unconfirmedAttempt.body))
          return { data: existing };
        // The user has changed the input since, so the record of the earlier attempt is deleted.
        const removal = existing && (await dispatch(remove(existing)));
        if (removal?.error) return { error: removal.error };
      }
      const attempt = { body, sentAt: getKnownServerTime(getState()), known: getKnown(getState()) };
      const result = await dispatch(send(body));
      unconfirmedAttempt = isOutcomeUnknown(result) ? attempt : undefined;
      if (!unconfirmedAttempt) return result;
      const { data: created, error: searchError } = await dispatch(findCreated(attempt));
      if (searchError?.isOutdated) return { error: searchError };
      return created ? { data: created } : result;
    };
}

/**
 * Like `makeIdempotentCreator`, for callers without a form that holds the creator. After a failure, the creator is kept
 * under a `name` for the content, because sending the same content again must not create a second record.
 */
export function makeKeyedCreator<B, T extends CreatedRecord>() {
  const failed = new Map<string, ReturnType<typeof makeIdempotentCreator<B, T>>>();
  return (name: string, body: B, creation: Creation<B, T>): Thunk<Promise<Result<T>>> =>
    async (dispatch) => {
      const create = failed.get(name) ?? makeIdempotentCreator(creation);
      failed.delete(name);
      const result = await dispatch(create(body));
      if (result.error) failed.set(name, create);
      return result;
    };
}
