import { isReloadPrevented } from "./preventReload";

const listScripts = (page: Document) =>
  Array.from(page.querySelectorAll("script[defer]"), (script) => script.getAttribute("src")).join();

let hasFailed = false;

/** Called when a screen's code fails to load: the server may lack the files of an older version. */
export async function reloadForNewVersion(): Promise<void> {
  // If the server responds with a page instead of the code, the browser takes the page for the code until a reload.
  const hasFailedBefore = hasFailed;
  hasFailed = true;
  const response = await fetch("/", { cache: "no-store" }).catch(() => undefined);
  if (!response?.ok) return;
  const currentScripts = listScripts(new DOMParser().parseFromString(await response.text(), "text/html"));
  // A page without scripts is not the app, but the sign-in page of a network.
  if (!currentScripts || (currentScripts === listScripts(document) && !hasFailedBefore)) return;
  // A reload would end what is being written or sent. The browser would ask, and the user may want to stay.
  if (isReloadPrevented()) return;
  location.reload();
  // Keeps the caller waiting, so that nothing is shown before the reload.
  await new Promise(() => {});
}
