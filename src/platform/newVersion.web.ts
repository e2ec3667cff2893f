import { isReloadPrevented } from "./preventReload";

const listScripts = (page: Document) =>
  Array.from(page.querySelectorAll("script[defer]"), (script) => script.getAttribute("src")).join();

let hasFailed = false;

/** Called when a screen's code does not come: the server may lack what belongs to an older version. */
export async function reloadForNewVersion(): Promise<void> {
  // A page that was answered in its place counts as the code until the next start.
  const isSpoilt = hasFailed;
  hasFailed = true;
  const answer = await fetch("/", { cache: "no-store" }).catch(() => undefined);
  if (!answer?.ok) return;
  const present = listScripts(new DOMParser().parseFromString(await answer.text(), "text/html"));
  // Without any it is no version of the app, but the page of a network that wants a sign-in.
  if (!present || (present === listScripts(document) && !isSpoilt)) return;
  // What is being written or sent would end with the page: the browser would ask, and the user may want to stay.
  if (isReloadPrevented()) return;
  location.reload();
  // Nothing is to be shown until then.
  await new Promise(() => {});
}
