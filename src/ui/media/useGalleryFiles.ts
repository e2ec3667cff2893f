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

const PAGE = 20;
/**
 * More files are loaded when fewer than this are left on one side. Pictures that are sent together may finish uploading
 * in any order, so one that belongs next to the current picture may come with the next page.
 */
const MARGIN = 10;

export interface GallerySource {
  /** The file that is shown first. */
  fileId: number | string;
  channelId: Id;
  /** Whether the gallery was opened from the channel's list of all pictures, which is in the store. */
  fromChannelDetail: boolean;
  /** The record of the first file, which is shown while its neighbors load. */
  file?: FileInfo;
  /** Whether the file was opened in a bundle. The pictures of the channel don't belong next to it. */
  isQuoted?: boolean;
}

/** Merges two lists of files, oldest first. All `existing` files stay, so that the current file never disappears. */
export function mergeFiles(existing: FileInfo[], more: readonly FileInfo[] | null | undefined): FileInfo[] {
  const files = new Map(existing.map((file) => [String(file.id), file]));
  for (const file of more ?? []) if (file) files.set(String(file.id), file);
  return [...files.values()].sort((a, b) => a.id - b.id);
}

/**
 * Orders the files as in the chat. Their ids only follow the order in which the uploads ended, so the files whose posts
 * are known are sorted by post among themselves.
 */
export function orderAsInChat(files: FileInfo[], postIds: Record<string, number | undefined>): FileInfo[] {
  const sorted = files.filter(({ id }) => postIds[id]).sort((a, b) => postIds[a.id]! - postIds[b.id]!);
  return files.map((file) => (postIds[file.id] ? sorted.shift()! : file));
}

/** Returns the ids of the channel's posts that have a file, by file id. */
const getPostIdsOfFiles = (state: RootState, channelId: Id) =>
  Object.fromEntries(
    Object.values(getAllPosts(state)).flatMap((post) =>
      post?.file?.id && post.channel_id === channelId ? [[post.file.id, post.id]] : [],
    ),
  );

/** Returns the pictures and videos around the current one. More are loaded when the user gets near either end. */
export function useGalleryFiles(source: GallerySource) {
  const { fileId, channelId, fromChannelDetail, file, isQuoted = false } = source;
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
  const loadsNearby = !fromChannelDetail && !isQuoted;
  const [isLoading, setLoading] = useState(loadsNearby);

  const ends = useRef({
    left: { isLoading: false, hasMore: !isQuoted },
    right: { isLoading: false, hasMore: loadsNearby },
  });
  const loadMore = async (side: "left" | "right", load: () => Promise<Result<FileInfo[]>>) => {
    const end = ends.current[side];
    if (end.isLoading || !end.hasMore) return;
    end.isLoading = true;
    const { data, error } = await load();
    end.isLoading = false;
    if (error) return;
    end.hasMore = (data?.length ?? 0) >= PAGE;
    setFiles((previous) => mergeFiles(previous, data));
  };

  useEffect(() => {
    if (!loadsNearby) return;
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
      setFiles((previous) => mergeFiles(mergeFiles(previous, before), after));
    });
    return () => void (isOpen = false);
  }, [dispatch, channelId, fileId, loadsNearby]);

  const orderedFiles = orderAsInChat(files, postIds);
  const settle = (key: string) => {
    setCurrent(key);
    const index = orderedFiles.findIndex(({ id }) => String(id) === key);
    const [first, last] = [files[0], files.at(-1)];
    if (!first || !last) return;
    if (index < MARGIN) {
      const load = fromChannelDetail ? getImagesInChannel : getImagesBefore;
      void loadMore("left", () => dispatch(load(channelId, first.id, PAGE)));
    }
    if (index >= files.length - MARGIN) {
      void loadMore("right", () => dispatch(getImagesAfter(channelId, last.id, PAGE)));
    }
  };

  return { files: orderedFiles, current, settle, isLoading };
}
