import type { StaffView } from "@/records/organisation";

type Values = StaffView["props"];

/**
 * Changes single custom values, though the service only takes all of them at once: one request after the other, each
 * with what those before it have sent, also while the stored record does not show that yet.
 */
export function makeCustomChanges(send: (values: Values) => Promise<boolean>) {
  let stored: Values = {};
  /** What was sent, until the record shows it. */
  let sent: Record<string, Values[string] | undefined> = {};
  let last: Promise<unknown> = Promise.resolve();

  return {
    /** Each record that comes; what it shows counts from then on, whoever changes it next. */
    receive(values: Values) {
      stored = values;
      sent = Object.fromEntries(Object.entries(sent).filter(([id, value]) => stored[id] !== value));
    },
    /** Undefined takes the value away. */
    change(fieldId: string, value: Values[string] | undefined): Promise<boolean> {
      const result = last.then(async () => {
        const wanted = Object.entries({ ...stored, ...sent, [fieldId]: value });
        const isSaved = await send(
          Object.fromEntries(wanted.filter(([, one]) => one !== undefined)) as Values,
        );
        if (isSaved && stored[fieldId] !== value) sent[fieldId] = value;
        return isSaved;
      });
      last = result;
      return result;
    },
  };
}
