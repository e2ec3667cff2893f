// Builds the icon fonts and their glyph maps in assets/fonts from the tables in assets/icons.
// The result is committed: run this only after a change of a table or a drawing. The same input gives the same bytes.
import { readFileSync, writeFileSync } from "node:fs";
import { createRequire } from "node:module";
import { Readable } from "node:stream";
import { text } from "node:stream/consumers";
import { SVGIcons2SVGFontStream } from "svgicons2svgfont";
import svg2ttf from "svg2ttf";

const require = createRequire(import.meta.url);
const icons = new URL("../assets/icons/", import.meta.url);
const fonts = new URL("../assets/fonts/", import.meta.url);

/** "./gantt.svg" is a file in assets/icons; "bell" and "fill/bell" are Phosphor icons, where "fill" is the weight. */
function drawing(name) {
  if (name.startsWith("./")) return readFileSync(new URL(name, icons), "utf8");
  const [icon, weight = "regular"] = name.split("/").reverse();
  const file = weight === "regular" ? icon : `${icon}-${weight}`;
  return readFileSync(require.resolve(`@phosphor-icons/core/${weight}/${file}.svg`), "utf8");
}

async function build(family) {
  const table = Object.entries(JSON.parse(readFileSync(new URL(`${family}.json`, icons), "utf8")));
  const font = new SVGIcons2SVGFontStream({
    fontName: family,
    fontHeight: 1024,
    descent: 128,
    normalize: true,
    log: () => {},
  });
  const svg = text(font);
  for (const [name, { code, drawing: source }] of table) {
    const glyph = Readable.from([drawing(source)]);
    glyph.metadata = { name, unicode: [String.fromCodePoint(parseInt(code, 16))] };
    font.write(glyph);
  }
  font.end();
  writeFileSync(new URL(`${family}.ttf`, fonts), svg2ttf(await svg, { ts: 0 }).buffer);
  const glyphs = Object.fromEntries(table.map(([name, { code }]) => [name, parseInt(code, 16)]));
  writeFileSync(new URL(`${family}.json`, fonts), `${JSON.stringify(glyphs, null, 2)}\n`);
}

await Promise.all(["iconfont", "taskTypeIcon"].map(build));
