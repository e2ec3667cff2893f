import { fetchNextPage } from "./fetchNextPage";

const records = (...ids: string[]) => ids.map((id) => ({ id }));

test.each([
  ["follows the loaded records", "abc", "abcdefgh", "cdef", false],
  ["includes records that moved up when another one left the list", "abcd", "acefgh", "acefgh", true],
  ["skips none when the service doesn't count a loaded record", "abcx", "abcdefghi", "abcdefg", false],
  ["is the last one when no more records follow", "abcd", "abcd", "d", true],
  ["starts at the beginning when all loaded records are gone", "ab", "cdefgh", "cdefg", false],
])("the next page %s", async (_, held, served, expected, isLast) => {
  const fetch = async (start: number) => records(...served.slice(start, start + 4));
  expect(await fetchNextPage(4, () => [...held], fetch)).toEqual({ records: records(...expected), isLast });
});
