import type { FileInfo } from "@/records/messaging";

import { makeImageRows } from "./imageRows";

const at = (text: string) => new Date(text).getTime();
const image = (id: number, time: string) => ({ id, create_at: at(time) }) as FileInfo;

test("pictures are grouped by local week or month, newest first", () => {
  const images = [
    image(1, "2023-12-31T12:00"),
    image(2, "2024-01-07T23:59"),
    image(3, "2024-01-08T00:00"),
    image(4, "2024-01-10T08:00"),
    image(5, "2024-01-14T23:59"),
    image(6, "2024-02-01T08:00"),
  ];
  // A Sunday belongs to the week that began before it.
  const rows = makeImageRows(images, 2, at("2024-01-14T12:00"));
  expect(rows.map((row) => (row.kind === "heading" ? row.text : row.images.map(({ id }) => id)))).toEqual([
    "本周",
    [5, 4],
    [3],
    "2024年2月",
    [6],
    "2024年1月",
    [2],
    "2023年12月",
    [1],
  ]);
});
