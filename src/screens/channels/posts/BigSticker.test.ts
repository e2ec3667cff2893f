import { fitSticker } from "./BigSticker";

test.each([
  [250, 250, 125, 125],
  [500, 200, 125, 50],
  [100, 50, 100, 62.5],
  [50, 100, 62.5, 100],
  [0, 0, 125, 125],
])("a sticker of %p × %p gets a box of %p × %p", (width, height, boxWidth, boxHeight) =>
  expect(fitSticker({ width, height })).toEqual({ width: boxWidth, height: boxHeight }),
);
