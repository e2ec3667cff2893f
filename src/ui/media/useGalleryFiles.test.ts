import { act, renderHook } from "@testing-library/react-native";

import type { FileInfo } from "@/records/messaging";
import { receivedPosts } from "@/store/posts/actions";
import type { StoredPost } from "@/store/posts/types";
import { makeStore, makeStoreWrapper } from "@/testing/store";

import { orderAsInChat, useGalleryFiles } from "./useGalleryFiles";

const makeFiles = (...ids: number[]) => ids.map((id) => ({ id }) as FileInfo);

jest.mock("@/actions/messaging/files/channelFiles", () => {
  const all = makeFiles(...Array.from({ length: 45 }, (_, i) => i + 1));
  const before = (id: number, count: number) => all.slice(0, id - 1).slice(-count);
  return {
    getImagesNearby: (_: string, id: number, count: number) => async () => ({
      data: { before: before(id, count), after: all.slice(id - 1, id + count) },
    }),
    getImagesBefore: (_: string, id: number, count: number) => async () => ({ data: before(id, count) }),
    getImagesAfter: () => async () => ({ data: [] }),
  };
});

test("pictures sent together keep the order of the chat", () => {
  const posts = { 4: 102, 5: 103, 6: 101 };
  expect(orderAsInChat(makeFiles(1, 4, 5, 6, 9), posts).map(({ id }) => id)).toEqual([1, 6, 4, 5, 9]);
});

test("no picture is skipped when the first two of each message finished uploading last", async () => {
  const inChat = [0, 9, 18, 27, 36].flatMap((sent) => [8, 9, 1, 2, 3, 4, 5, 6, 7].map((i) => sent + i));
  const posts = inChat.map((id, i) => ({ id: 100 + i, channel_id: "c", file: { id } }) as StoredPost);
  const source = { fileId: 37, channelId: "c", fromChannelDetail: false };
  const { result } = renderHook(() => useGalleryFiles(source), {
    wrapper: makeStoreWrapper(makeStore(receivedPosts(posts, "c"))),
  });
  await act(async () => {});
  const seen = [37];
  for (let i = 0; i < 38; i++) {
    const { files, current, settle } = result.current;
    const previous = files[files.findIndex(({ id }) => String(id) === current) - 1];
    await act(async () => settle(String(previous?.id)));
    seen.unshift(previous!.id);
  }
  expect(seen).toEqual(inChat.slice(0, 39));
});

test("a picture from a bundle is not followed by pictures of the channel", async () => {
  const [file] = makeFiles(20);
  const source = { fileId: 20, channelId: "c", fromChannelDetail: false, file, isQuoted: true };
  const { result } = renderHook(() => useGalleryFiles(source), { wrapper: makeStoreWrapper(makeStore()) });
  await act(async () => result.current.settle("20"));
  expect(result.current.files).toEqual([file]);
});
