import { blendColors, changeOpacity, getComponents, getHexColor, makeStyleFromTheme } from "./colors";

test.each([
  ["#000", 0.45, "rgba(0,0,0,0.45)"],
  ["CCCCCC", 1, "rgba(204,204,204,1)"],
  ["rgba(0,103,255,0.5)", 0.2, "rgba(0,103,255,0.1)"],
  ["rgb(0,0,0)", 0.4, "rgba(0,0,0,0.4)"],
])("%s at opacity %s becomes %s", (color, factor, result) =>
  expect(changeOpacity(color, factor)).toBe(result),
);

test("hex colors mean the same in short, long and eight-digit form", () => {
  const same = ["#abc", "abc", "#AABBCC", "#aabbcc80"].map(getComponents);
  expect(new Set(same.map((components) => JSON.stringify(components))).size).toBe(1);
});

test("a blend mixes two colors by the given share", () => {
  expect(blendColors("#ffffff", "#3d3c40", 0.3)).toBe("rgba(196,196,197,1)");
  expect(blendColors("#ffffff", "#3d3c40", 1)).toBe("rgba(61,60,64,1)");
});

test.each([
  ["rgba(0,103,255,0.3)", "#b2d1ff"],
  ["rgba(0, 0, 0, 0.5)", "#7f7f7f"],
  ["rgb(10,20,30)", "#0a141e"],
  ["rgba(255,255,255,0)", "#ffffff"],
])("%s over white becomes %s", (color, result) => expect(getHexColor(color)).toBe(result));

test("styles are built once per theme", () => {
  const getStyles = makeStyleFromTheme(({ color }: { color: string }) => ({ text: { color } }));
  const theme = { color: "#000" };
  const first = getStyles(theme);
  expect(first).toEqual({ text: theme });
  expect(getStyles(theme)).toBe(first);
  expect(getStyles({ ...theme })).not.toBe(first);
});
