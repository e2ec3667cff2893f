import type { FileInfo } from "@/records/messaging";

import { orderAsInChat } from "./useGalleryFiles";

test("pictures sent together keep the order of the chat", () => {
  const files = [1, 4, 5, 6, 9].map((id) => ({ id }) as FileInfo);
  const posts = { 4: 102, 5: 103, 6: 101 };
  expect(orderAsInChat(files, posts).map(({ id }) => id)).toEqual([1, 6, 4, 5, 9]);
});
