import * as nav from "./nav";
import type { PropsOf, ScreenName } from "./nav";
import type { ScreenOptions } from "./tree";

/** How a screen that was opened with `askFor` returns its value. */
export interface Answer<T> {
  /** Closes the screen and all screens above it, unless the opener rejects the value. Resolves when this is done. */
  submit: (value: T) => Promise<void>;
  cancel: () => void;
  /** Whether a value is being checked or was accepted. The input must not change any more. */
  isTaken: () => boolean;
}

/** The type of the value that a screen returns, taken from its prop `answer`. */
type AnswerOf<N extends ScreenName> = PropsOf<N> extends { answer: Answer<infer T> } ? T : unknown;

/**
 * Opens a screen as a modal and resolves with the value that it returns, or with undefined if it closes without one.
 * With `accept`, such as a request to the service, the screen stays open until a value is accepted.
 *
 *     const name = await askFor("EditItemScreen", { title: "姓名", value: staff.name });
 *
 * For a screen that expects `answer` under another name, pass a function that returns the props.
 */
export function askFor<T>(
  name: ScreenName,
  getProps: (answer: Answer<T>) => object,
  accept?: (value: T) => Promise<boolean>,
  options?: ScreenOptions,
): Promise<T | undefined>;
export function askFor<N extends ScreenName>(
  name: N,
  props: Omit<PropsOf<N>, "answer">,
  accept?: (value: AnswerOf<N>) => Promise<boolean>,
  options?: ScreenOptions,
): Promise<AnswerOf<N> | undefined>;
export async function askFor<T>(
  name: ScreenName,
  props: object | ((answer: Answer<T>) => object),
  accept?: (value: T) => Promise<boolean>,
  options?: ScreenOptions,
): Promise<T | undefined> {
  let result: T | undefined;
  let isTaken = false;

  const answer: Answer<T> = {
    async submit(value) {
      if (isTaken || !nav.isOpen(entry.id)) return;
      isTaken = true;
      if (accept && !(await accept(value))) {
        isTaken = false;
        return;
      }
      result = value;
      await nav.dismissModal(entry.id);
    },
    cancel: () => void nav.dismissModal(entry.id),
    isTaken: () => isTaken,
  };
  const passProps = typeof props === "function" ? props(answer) : { ...props, answer };
  const entry = nav.makeEntry(name, passProps, options);
  nav.showModal(entry);
  await nav.waitUntilClosed(entry.id);
  return result;
}
