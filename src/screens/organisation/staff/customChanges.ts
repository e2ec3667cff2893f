import type { StaffView } from "@/records/organisation";

type Values = StaffView["props"];

/**
 * Changes single custom values, although the service only accepts all of them together. The requests run one after
 * another, and each includes the changes of the previous ones, even if the stored record does not contain them yet.
 */
export function makeCustomChanges(send: (values: Values) => Promise<boolean>) {
  let stored: Values = {};
  /** The values that were sent and that the record does not contain yet. */
  let pending: Record<string, Values[string] | undefined> = {};
  let lastRequest: Promise<unknown> = Promise.resolve();

  return {
    /**
     * Receives each new record. A sent value overrides the record only until the record contains it, so that later
     * changes by others are kept.
     */
    receive(values: Values) {
      stored = values;
      pending = Object.fromEntries(Object.entries(pending).filter(([id, value]) => stored[id] !== value));
    },
    /** Sends a new value; undefined removes the value. */
    change(fieldId: string, value: Values[string] | undefined): Promise<boolean> {
      const result = lastRequest.then(async () => {
        const merged = Object.entries({ ...stored, ...pending, [fieldId]: value });
        const isSaved = await send(
          Object.fromEntries(merged.filter(([, one]) => one !== undefined)) as Values,
        );
        if (isSaved && stored[fieldId] !== value) pending[fieldId] = value;
        return isSaved;
      });
      lastRequest = result;
      return result;
    },
  };
}
