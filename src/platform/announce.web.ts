/** Browsers say what changes in a region that was there before. */
const region = document.createElement("div");
region.setAttribute("aria-live", "polite");
region.style.cssText = "position: absolute; width: 1px; height: 1px; overflow: hidden; clip-path: inset(50%)";
document.body.append(region);

export function announce(text: string) {
  // Another element: the same text again would change nothing.
  const line = document.createElement("p");
  line.textContent = text;
  region.replaceChildren(line);
}

export const useAlert = (_text: string) => {};
