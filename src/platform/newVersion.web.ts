import { isPageKept } from "./keepPage";

const listScripts = (page: Document) =>
  Array.from(page.querySelectorAll("script[defer]"), (script) => script.getAttribute("src")).join();

let isSpoilt = false;

/** A page has come in the place of some code, which then counts as loaded: only a new start asks for it again. */
export const noteSpoiltCode = () => void (isSpoilt = true);

/** The server then lacks the code that this page has not fetched yet. */
export async function startNewVersion(): Promise<void> {
  const answer = await fetch("/", { cache: "no-store" }).catch(() => undefined);
  if (!answer?.ok) return;
  const present = new DOMParser().parseFromString(await answer.text(), "text/html");
  const scripts = listScripts(present);
  // Without any it is no version of the app, but the page of a network that wants a sign-in.
  if (!scripts || (scripts === listScripts(document) && !isSpoilt)) return;
  // What is being written or sent would end with the page: the browser would ask, and the user may want to stay.
  if (isPageKept()) return;
  location.reload();
  // Nothing is to be shown until then.
  await new Promise(() => {});
}
