import type { Id } from "@/records/common";

/**
 * The next page of a list that the service counts from its start; `getHeld` gives what is here of it. Each page begins
 * with a known record. When it does not, some have left the list before their events came, and others have moved up:
 * then what lies before it comes along.
 */
export async function fetchNextPage<T extends { id: Id }>(
  size: number,
  getLoadedIds: () => readonly Id[],
  fetch: (start: number) => Promise<T[]>,
): Promise<{ records: T[]; isLast: boolean }> {
  let start = Math.max(getLoadedIds().length - 1, 0);
  let page = await fetch(start);
  const isLast = page.length < size;
  let records = page;
  while (start > 0 && !getLoadedIds().includes(page[0]?.id ?? "")) {
    start = Math.max(start - size + 1, 0);
    page = await fetch(start);
    const ids = new Set(page.map(({ id }) => id));
    records = [...page, ...records.filter(({ id }) => !ids.has(id))];
  }
  return { records, isLast };
}
