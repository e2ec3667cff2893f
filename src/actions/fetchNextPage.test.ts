import { fetchNextPage } from "./fetchNextPage";

const records = (...ids: string[]) => ids.map((id) => ({ id }));

test.each([
  ["follows what is here", "abc", "abcdefgh", "cdef", false],
  ["brings what has moved up behind one that has gone", "abcd", "acefgh", "acefgh", true],
  ["goes on beside one that the service does not count", "abcx", "abcdefghi", "abcdefg", false],
  ["ends where nothing more comes", "abcd", "abcd", "d", true],
  ["begins anew when all is gone", "ab", "cdefgh", "cdefg", false],
])("a page %s", async (_, held, served, expected, isLast) => {
  const fetch = async (start: number) => records(...served.slice(start, start + 4));
  expect(await fetchNextPage(4, () => [...held], fetch)).toEqual({ records: records(...expected), isLast });
});
