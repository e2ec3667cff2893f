import { renderHook } from "@testing-library/react-native";

import { reloadPosts } from "@/actions/messaging/postPages";
import { receivedPostIds, receivedPosts } from "@/store/posts/actions";
import type { StoredPost } from "@/store/posts/types";
import { makeStore, makeStoreWrapper } from "@/testing/store";

import { useReaderCountRefresh } from "./useReaderCountRefresh";

jest.mock("@/actions/messaging/postPages");

it("reloads each older page of stored posts once, when it comes into view", () => {
  const reload = jest.mocked(reloadPosts).mockReturnValue((async () => ({ data: true })) as never);
  const ids = Array.from({ length: 80 }, (_, i) => 80 - i);
  const posts = ids.map((id) => ({ id, channel_id: "c" }) as StoredPost);
  const store = makeStore(receivedPosts(posts, ""), receivedPostIds("c", ids, true, true));
  const { result } = renderHook(() => useReaderCountRefresh("c"), { wrapper: makeStoreWrapper(store) });

  for (const view of [[80, 79], [52, 51, 50, 49], [48, 47], [22, 21, 20], [1]]) result.current(view);
  expect(reload.mock.calls.map(([, page]) => [page[0], page.at(-1)])).toEqual([
    [50, 21],
    [20, 1],
  ]);
});
