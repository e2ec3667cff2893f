import { useEffect, useRef, useState } from "react";

import {
  getImagesAfter,
  getImagesBefore,
  getImagesInChannel,
  getImagesNearby,
} from "@/actions/messaging/files/channelFiles";
import type { Result } from "@/common/result";
import type { Id } from "@/records/common";
import type { FileInfo } from "@/records/messaging";
import { getImageIdsInChannel, makeGetFileByIds } from "@/store/files/selectors";
import { useSelector, useStore } from "@/store/hooks";
import { getAllPosts } from "@/store/posts/selectors";
import type { RootState } from "@/store/types";

const PAGE = 5;

export interface GallerySource {
  /** The one to begin with. */
  fileId: number | string;
  channelId: Id;
  /** Opened from the list of all pictures, which the store holds. */
  fromChannelDetail: boolean;
  /** Its record, which shows while its neighbours load. */
  file?: FileInfo;
}

/** Oldest first. What was there stays, so that the one in view never goes. */
export function mergeFiles(held: FileInfo[], more: readonly FileInfo[] | null | undefined): FileInfo[] {
  const files = new Map(held.map((file) => [String(file.id), file]));
  for (const file of more ?? []) if (file) files.set(String(file.id), file);
  return [...files.values()].sort((a, b) => a.id - b.id);
}

/**
 * Ids follow the end of the uploads. Files whose posts are known change places among themselves, so that they stand as
 * in the chat.
 */
export function orderAsInChat(files: FileInfo[], postIds: Record<string, number | undefined>): FileInfo[] {
  const known = files.filter(({ id }) => postIds[id]).sort((a, b) => postIds[a.id]! - postIds[b.id]!);
  return files.map((file) => (postIds[file.id] ? known.shift()! : file));
}

/** The posts of the channel that hold files, by file. */
const getPostIdsOfFiles = (state: RootState, channelId: Id) =>
  Object.fromEntries(
    Object.values(getAllPosts(state)).flatMap((post) =>
      post?.file?.id && post.channel_id === channelId ? [[post.file.id, post.id]] : [],
    ),
  );

/** The pictures and videos around the one in view. More are loaded as the user comes near an end. */
export function useGalleryFiles({ fileId, channelId, fromChannelDetail, file }: GallerySource) {
  const { dispatch, getState } = useStore();
  const [getFiles] = useState(makeGetFileByIds);
  const stored = useSelector((state) =>
    fromChannelDetail ? getFiles(state, getImageIdsInChannel(state, channelId)) : null,
  );
  const [postIds] = useState(() => (fromChannelDetail ? {} : getPostIdsOfFiles(getState(), channelId)));
  const [files, setFiles] = useState(() => mergeFiles(file ? [file] : [], stored));
  const [wasStored, setWasStored] = useState(stored);
  if (stored !== wasStored) {
    setWasStored(stored);
    setFiles(mergeFiles(files, stored));
  }
  const [current, setCurrent] = useState(String(fileId));
  const [isLoading, setLoading] = useState(!fromChannelDetail);

  const ends = useRef({
    left: { isLoading: false, hasMore: true },
    right: { isLoading: false, hasMore: !fromChannelDetail },
  });
  const loadMore = async (side: "left" | "right", load: () => Promise<Result<FileInfo[]>>) => {
    const end = ends.current[side];
    if (end.isLoading || !end.hasMore) return;
    end.isLoading = true;
    const { data, error } = await load();
    end.isLoading = false;
    if (error) return;
    end.hasMore = (data?.length ?? 0) >= PAGE;
    setFiles((held) => mergeFiles(held, data));
  };

  useEffect(() => {
    if (fromChannelDetail) return;
    let isOpen = true;
    const { left, right } = ends.current;
    left.isLoading = right.isLoading = true;
    void dispatch(getImagesNearby(channelId, Number(fileId), PAGE, PAGE)).then(({ data }) => {
      left.isLoading = right.isLoading = false;
      if (!isOpen) return;
      setLoading(false);
      if (!data) return;
      const { before, after } = data;
      left.hasMore = (before?.length ?? 0) >= PAGE;
      right.hasMore = (after?.length ?? 0) >= PAGE;
      setFiles((held) => mergeFiles(mergeFiles(held, before), after));
    });
    return () => void (isOpen = false);
  }, [dispatch, channelId, fileId, fromChannelDetail]);

  const shown = orderAsInChat(files, postIds);
  const settle = (key: string) => {
    setCurrent(key);
    const index = shown.findIndex(({ id }) => String(id) === key);
    const [first, last] = [files[0], files.at(-1)];
    if (!first || !last) return;
    if (index <= 1) {
      const load = fromChannelDetail ? getImagesInChannel : getImagesBefore;
      void loadMore("left", () => dispatch(load(channelId, first.id, PAGE)));
    }
    if (index === files.length - 1) {
      void loadMore("right", () => dispatch(getImagesAfter(channelId, last.id, PAGE)));
    }
  };

  return { files: shown, current, settle, isLoading };
}
