import type { Id } from "@/records/common";

/**
 * Loads the next page of a list that the service pages by offset. `getLoadedIds` returns the ids loaded so far. Each
 * page overlaps them by one record. When its first record is unknown, some records have left the list before their
 * events arrived, and others have moved up: then the records before the page are loaded as well.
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
