import { act, fireEvent, render, renderHook, screen } from "@testing-library/react-native";
import { FlatList, Text } from "react-native";

import type { Result } from "@/common/result";

import { PagedList } from "./PagedList";
import { usePages } from "./usePages";

jest.mock("./useReconnected", () => ({ useReconnected: () => {} }));
beforeEach(() => jest.useFakeTimers());
const pass = (ms: number) => act(() => jest.advanceTimersByTimeAsync(ms));

test("a search waits for a pause in typing, and is dropped when its term is removed", async () => {
  const load = jest.fn(async (term: string) => ({ data: [term] }));
  const hook = renderHook(({ term }: { term: string | null }) => usePages(term, load, 300).items, {
    initialProps: { term: "a" as string | null },
  });
  hook.rerender({ term: "ab" });
  await pass(300);
  expect(hook.result.current).toEqual(["ab"]);
  hook.rerender({ term: "abc" });
  expect(hook.result.current).toBeNull();
  hook.rerender({ term: null });
  await pass(300);
  expect(load).toHaveBeenCalledTimes(1);
});

/** Loads the first page, scrolls to its end, and returns the list. */
async function loadNextPage(load: (_: string, loadedItems: readonly string[]) => Promise<Result<string[]>>) {
  const List = () => (
    <PagedList
      pages={usePages("a", load)}
      keyExtractor={String}
      renderItem={({ item }) => <Text>{item}</Text>}
    />
  );
  render(<List />);
  await pass(0);
  const list = screen.UNSAFE_getByType(FlatList);
  fireEvent(list, "endReached");
  await pass(100);
  return list;
}

test("an item that moves to the next page while the list loads is shown once", async () => {
  const list = await loadNextPage(async (_, { length }) => ({
    data: Array.from({ length: 20 }, (_, i) => `${length ? length + i - 1 : i}`),
  }));
  expect(list.props.data).toHaveLength(39);
});

test("a list continues after a page that brings nothing new, but not without end", async () => {
  const load = jest.fn(async () => ({ data: Array.from({ length: 20 }, (_, i) => `${i}`) }));
  await loadNextPage(load);
  expect(load).toHaveBeenCalledTimes(3);
});

test("a page that fails can be loaded again", async () => {
  let answer: Result<string[]> = { error: new Error("offline") };
  const load = async () => answer;
  const List = () => (
    <PagedList pages={usePages("a", load)} emptyText="成员" renderItem={({ item }) => <Text>{item}</Text>} />
  );
  const { unmount } = render(<List />);
  await pass(0);
  answer = { data: [] };
  fireEvent.press(screen.getByText("重试"));
  expect(screen.getByLabelText("加载中")).toBeTruthy();
  await pass(0);
  expect(screen.getByText("暂无成员")).toBeTruthy();
  unmount();

  answer = { data: Array.from({ length: 20 }, (_, i) => `${i}`) };
  render(<List />);
  await pass(0);
  const list = screen.UNSAFE_getByType(FlatList);
  answer = { error: new Error("offline") };
  fireEvent(list, "endReached");
  await pass(0);
  answer = { data: ["last"] };
  fireEvent.press(screen.getByText("重试"));
  await pass(0);
  expect(list.props.data.at(-1)).toBe("last");
  expect(screen.queryByText("重试")).toBeNull();
});
