/** Screen readers speak what changes in this region, which must exist beforehand. */
const region = document.createElement("div");
region.setAttribute("aria-live", "polite");
region.style.cssText =
  "position: absolute; top: 0; width: 1px; height: 1px; overflow: hidden; clip-path: inset(50%)";
document.body.append(region);

export function announce(text: string) {
  // A new element, because writing the same text again would not count as a change.
  const line = document.createElement("p");
  line.textContent = text;
  region.replaceChildren(line);
}

export const useAlert = (_text: string) => {};

export const isScreenReaderOn = async () => false;
