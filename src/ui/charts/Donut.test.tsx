import { render, screen } from "@testing-library/react-native";
import { Circle } from "react-native-svg";

import { Donut, foldSlices } from "./Donut";

const makeSlices = (...counts: number[]) =>
  counts.map((count, i) => ({ name: `s${i}`, count, color: "red" }));

test.each([
  [5, 5, [1, 1, 1, 1, 1]],
  [6, 5, [1, 1, 1, 1, 1, 1]],
  [8, 5, [1, 1, 1, 1, 1, 3]],
  [6, 6, [1, 1, 1, 1, 1, 1]],
  [7, 6, [1, 1, 1, 1, 1, 2]],
])("%i slices are folded to fit a donut with room for %i", (count, limit, counts) => {
  const folded = foldSlices(makeSlices(...new Array<number>(count).fill(1)), limit, "grey");
  expect(folded.map((slice) => slice.count)).toEqual(counts);
  expect(folded[5]?.name).toBe(count > limit ? "其他" : count > 5 ? "s5" : undefined);
});

test.each([
  ["all counts are 0", [0, 0], 0],
  ["one slice has everything", [3, 0], 1],
  ["one slice is too small", [1000, 1, 500], 2],
])("a donut draws only visible slices: %s", (_case, counts, arcs) => {
  render(<Donut caption="总数" total={0} slices={makeSlices(...counts)} />);
  const drawn = screen.UNSAFE_queryAllByType(Circle).map(({ props }) => props.strokeDasharray as string);
  expect(drawn).toHaveLength(arcs);
  expect(drawn.join()).not.toContain("NaN");
});
