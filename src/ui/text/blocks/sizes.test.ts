import {
  getBulletWidth,
  getFades,
  getImageViewWidth,
  getPreviewLimit,
  getTableLayout,
  isTooLarge,
} from "./sizes";

const upright = { width: 390, height: 844 };
const sideways = { width: 844, height: 390 };

test.each<[string, unknown, unknown]>([
  ["a bullet", getBulletWidth(false, 9, 300), 15],
  ["numbers up to 9", getBulletWidth(true, 1, 9), 16],
  ["numbers from 9 to 11", getBulletWidth(true, 9, 3), 25],

  ["a picture on a phone in landscape", getImageViewWidth(sideways, false), 324],
  ["a picture in a reply", getImageViewWidth(upright, true), 311],
  ["the largest picture that Android can draw", isTooLarge({ width: 4096, height: 4096 }), false],
  ["a picture that is too high for Android", isTooLarge({ width: 10, height: 4097 }), true],

  ["the rows, and cells per row, of a preview", getPreviewLimit(390, 390), 5],
  ["the same after a rotation to a width of 400 points", getPreviewLimit(400, 844), 4],

  ["one column", getTableLayout(1, false, upright, false), { width: 192, fills: false }],
  ["two columns", getTableLayout(2, false, upright, false), { width: 192, fills: true }],
  ["two columns on a tablet", getTableLayout(2, false, upright, true), { width: 192, fills: false }],
  ["four columns", getTableLayout(4, false, upright, false), { width: 384, fills: false }],
  ["four columns in landscape", getTableLayout(4, false, sideways, false), { width: 384, fills: true }],
  ["six columns", getTableLayout(6, false, upright, false), { width: 480, fills: false }],
  ["two columns of an opened table", getTableLayout(2, true, upright, false), { width: 384, fills: false }],
  ["four columns of an opened table", getTableLayout(4, true, upright, false), { width: 768, fills: true }],
  ["six columns of an opened table", getTableLayout(6, true, upright, false), { width: 960, fills: false }],

  [
    "a small table",
    getFades(1, { width: 192, fills: false }, { width: 240, height: 300 }),
    { left: 172, right: false, bottom: false },
  ],
  [
    "a table that is cut off at the right and below",
    getFades(4, { width: 384, fills: false }, { width: 240, height: 301 }),
    { left: 220, right: true, bottom: true },
  ],
  [
    "a table that fills the available width",
    getFades(3, { width: 288, fills: true }, { width: 240, height: 90 }),
    { left: 220, right: false, bottom: false },
  ],
  [
    "a table with hidden columns",
    getFades(6, { width: 480, fills: false }, { width: 700, height: 90 }),
    { left: 460, right: true, bottom: false },
  ],
])("the measurements of a block are right: %s", (_, got, expected) => expect(got).toEqual(expected));
