import { lruMemoize } from "reselect";

export interface ColorComponents {
  red: number;
  green: number;
  blue: number;
  alpha: number;
}

const rgbPattern = /^rgba?\((\d+),(\d+),(\d+)(?:,([\d.]+))?\)$/;

const rgba = (red: number, green: number, blue: number, alpha: number) =>
  `rgba(${red},${green},${blue},${alpha})`;

/** Reads "#rgb", "#rrggbb" (also without "#"), "rgb(r,g,b)" and "rgba(r,g,b,a)". */
export function getComponents(color: string): ColorComponents {
  const rgb = rgbPattern.exec(color);
  if (rgb) {
    const [, red, green, blue, alpha] = rgb;
    return {
      red: Number(red),
      green: Number(green),
      blue: Number(blue),
      alpha: alpha ? parseFloat(alpha) : 1,
    };
  }
  let hex = color.replace(/^#/, "");
  if (hex.length === 3) hex = hex.replace(/./g, "$&$&");
  const channel = (at: number) => parseInt(hex.slice(at, at + 2), 16);
  return { red: channel(0), green: channel(2), blue: channel(4), alpha: 1 };
}

export function changeOpacity(color: string, factor: number): string {
  const { red, green, blue, alpha } = getComponents(color);
  return rgba(red, green, blue, alpha * factor);
}

/** Ratio 0 gives the first color, 1 the second. */
export function blendColors(first: string, second: string, ratio: number): string {
  const a = getComponents(first);
  const b = getComponents(second);
  const mix = (from: number, to: number) => (1 - ratio) * from + ratio * to;
  return rgba(
    Math.floor(mix(a.red, b.red)),
    Math.floor(mix(a.green, b.green)),
    Math.floor(mix(a.blue, b.blue)),
    mix(a.alpha, b.alpha),
  );
}

/** Returns the opaque "#rrggbb" that a translucent color shows over white. */
export function getHexColor(color: string): string {
  const { red, green, blue, alpha } = getComponents(color.replace(/[\s+]/g, ""));
  const overWhite = (channel: number) =>
    Math.trunc(alpha * channel + 255 * (1 - alpha))
      .toString(16)
      .padStart(2, "0");
  return `#${overWhite(red)}${overWhite(green)}${overWhite(blue)}`;
}

/** Builds the styles again only when the theme changes. */
export const makeStyleFromTheme = <Theme extends object, Styles>(
  build: (theme: Theme) => Styles,
): ((theme: Theme) => Styles) => lruMemoize(build);
