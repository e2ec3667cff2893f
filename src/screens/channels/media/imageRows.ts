import dayjs from "dayjs";

import type { FileInfo } from "@/records/messaging";

export type ImageRow =
  { kind: "heading"; key: string; text: string } | { kind: "images"; key: string; images: FileInfo[] };

const THIS_WEEK = "本周";

/** Returns the rows of a channel's image grid, newest first: this week, then month by month. Weeks begin on Monday. */
export function makeImageRows(images: readonly FileInfo[], columns: number, now = Date.now()): ImageRow[] {
  const today = dayjs(now).startOf("day");
  const monday = today.subtract((today.day() + 6) % 7, "day");
  const [from, to] = [monday.valueOf(), monday.add(7, "day").valueOf()];
  const groups = new Map<number, FileInfo[]>();
  for (const image of [...images].sort((a, b) => b.id - a.id)) {
    const { create_at } = image;
    const key = create_at >= from && create_at < to ? Infinity : Number(dayjs(create_at).format("YYYYMM"));
    const group = groups.get(key);
    if (group) group.push(image);
    else groups.set(key, [image]);
  }
  return [...groups]
    .sort(([a], [b]) => b - a)
    .flatMap(([key, group]): ImageRow[] => {
      const text = key === Infinity ? THIS_WEEK : `${Math.floor(key / 100)}年${key % 100}月`;
      const rows: ImageRow[] = [{ kind: "heading", key: text, text }];
      for (let i = 0; i < group.length; i += columns)
        rows.push({ kind: "images", key: `${text}${group[i]!.id}`, images: group.slice(i, i + columns) });
      return rows;
    });
}
