import { hasScreenKeyboard } from "@/platform/textEntry";
import type { StaffView } from "@/records/organisation";
import type { Thunk } from "@/store/types";

import type { Choice } from "./openPicker";

interface Options {
  /** Opens the picker. */
  choose: (
    choice: Pick<Choice<StaffView[]>, "mode" | "accept" | "onKey">,
  ) => Thunk<Promise<StaffView[] | undefined>>;
  /** The at sign that the user has typed. */
  atSign: string;
  getText: (person: StaffView) => string;
  /** Replaces `length` characters of the field, from the at sign on, with a text that mentions `people`. */
  replace: (length: number, text: string, people: StaffView[]) => void;
}

/**
 * Lets the user choose people to mention when an at sign was typed. Resolves when the picker has closed, with false if
 * nobody is mentioned.
 *
 * With a real keyboard, the field has the focus as soon as the picker starts to close, so the mention is already there by
 * then. What is typed while the picker is open follows the at sign. A mention replaces the first word, which is usually
 * the beginning of a name.
 */
export const mentionPeople =
  ({ choose, atSign, getText, replace }: Options): Thunk<Promise<boolean>> =>
  async (dispatch) => {
    let written = atSign;
    const write = (text: string, people: StaffView[] = []) => {
      replace(written.length, text, people);
      written = text;
    };
    const mention = (people: StaffView[]) => {
      const rest = written.replace(/^\S+\s?/, "");
      if (people.length) write(people.map(getText).join("") + rest, people);
    };
    const choiceAtDesk = {
      accept: async (people: StaffView[]) => {
        mention(people);
        return true;
      },
      onKey(key: string) {
        if (key === "Escape") return true;
        if (key !== "Backspace") write(written + key);
        else if (written !== atSign) write(written.slice(0, -1));
        // No name contains a dot, so this is an e-mail address.
        return key === ".";
      },
    };

    const hasKeyboard = !hasScreenKeyboard();
    const people = await dispatch(choose({ mode: "multi", ...(hasKeyboard && choiceAtDesk) }));
    // A phone moves the cursor of a field that gets the focus, so the text changes only now.
    if (people && !hasKeyboard) mention(people);
    return !!people?.length;
  };
