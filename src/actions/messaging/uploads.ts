import { Client1 } from "@/client/client1";
import { isVideo } from "@/common/files";
import { isOutcomeUnknown, type Result } from "@/common/result";
import { Files } from "@/constants/domain";
import { MaxRetry, Status } from "@/constants/posts";
import { onAppStateChange, waitUntilActive } from "@/platform/appState";
import { statFile } from "@/platform/files";
import { isConnected, waitUntilConnected } from "@/platform/network";
import type { FileInfo } from "@/records/messaging";
import { receivedPostUpdate } from "@/store/posts/actions";
import { getPost } from "@/store/posts/selectors";
import type { FileUploadData, StoredPost } from "@/store/posts/types";
import type { Thunk } from "@/store/types";

import { toResult } from "../request";
import { buildFileUploadDataFromPendingPostFile, generateId } from "./files/uploadData";

/** The errors that no retry can fix, with the text for the user. */
const permanentErrorTexts: Record<string, string | undefined> = {
  invalid_file_content: "文件内容不可识别",
  invalid_file_size: "文件大小超出限制",
  invalid_file_extension_length: "文件拓展名长度超出限制",
  invalid_file_pixel: "图片分辨率超出限制",
  invalid_file_number: "文件数量不合法",
  invalid_filename_length: "文件名长度超出限制",
};

export type FilePost = StoredPost & { file: FileUploadData };

/** Uploads the file of a pending post and stores the result on the post. */
export const uploadPostFile =
  (post: FilePost): Thunk<Promise<void>> =>
  async (dispatch, getState) => {
    const { id, file, retry = 0 } = post;
    let shownProgress = 0;
    /** Stores the progress. Returns false when the post is gone because the user has deleted it or signed out. */
    const updateProgress = (fraction: number) => {
      if (!getPost(getState(), id)) return false;
      if (fraction - shownProgress >= PROGRESS_STEP) {
        shownProgress = fraction;
        dispatch(receivedPostUpdate({ id, file: { ...file, upload_progress: fraction } }));
      }
      return true;
    };
    const { data, error } = await retryWhenAppReturns(() => toResult(sendFile(post, updateProgress)));
    if (data?.file) {
      // The service may omit the status. A file that stays "ToSend" would be uploaded again and again.
      const status = data.file.status || Files.FileStatus.Init;
      dispatch(receivedPostUpdate({ id, file: { ...file, ...data.file, status } }));
      return;
    }
    const permanentErrorText =
      permanentErrorTexts[error?.server_error_id ?? ""] ??
      ((await isLocalCopyMissing(file)) ? "文件已不存在" : undefined);
    dispatch(
      receivedPostUpdate({
        id,
        status: Status.SEND_FAIL,
        // Failures without a connection don't count, or a few quick retries would leave only the choice to delete the file.
        retry: permanentErrorText ? MaxRetry : retry + ((await isConnected()) ? 1 : 0),
        file: {
          ...file,
          status: Files.FileStatus.SendFail,
          upload_progress: 0,
          reason: permanentErrorText ?? "发送文件失败, 请重试",
        },
      }),
    );
  };

/** Repeats an upload that broke off while the app was in the background, where phones may suspend it within seconds. */
async function retryWhenAppReturns<T>(send: () => Promise<Result<T>>): Promise<Result<T>> {
  for (;;) {
    let wasInBackground = false;
    const unsubscribe = onAppStateChange((state) => (wasInBackground ||= state === "background"));
    const result = await send().finally(unsubscribe);
    if (!wasInBackground || !isOutcomeUnknown(result)) return result;
    await waitUntilActive();
    await waitUntilConnected();
  }
}

/** Whether the local copy is gone: in browsers it ends with the page, on phones when the cache is cleared. */
const isLocalCopyMissing = ({ local_path }: FileUploadData) =>
  statFile(local_path ?? "").then(
    (copy) => !copy,
    () => false,
  );

/** The number of parallel uploads. More would block other requests: there are only a few connections to a service. */
const MAX_UPLOADS = 3;
let runningUploads = 0;
const waitingUploads: (() => void)[] = [];

async function withUploadSlot<T>(upload: () => Promise<T>): Promise<T> {
  if (runningUploads < MAX_UPLOADS) runningUploads++;
  else await new Promise<void>((resolve) => waitingUploads.push(resolve));
  try {
    return await upload();
  } finally {
    const next = waitingUploads.shift();
    if (next) next();
    else runningUploads--;
  }
}

/** The smallest progress that is reported, because each report renders the message again. */
const PROGRESS_STEP = 0.05;

function sendFile({ channel_id, file }: FilePost, reportProgress: (fraction: number) => boolean) {
  const upload = new AbortController();
  const onProgress = (fraction: number) => {
    if (!reportProgress(fraction)) upload.abort();
  };
  return withUploadSlot(() => {
    // The post may have been deleted while the upload waited.
    onProgress(0);
    return Client1.upload<{ file: FileInfo }>({
      url: Client1.getFilesRoute(),
      fields: { channel_id, client_id: generateId() },
      file: buildFileUploadDataFromPendingPostFile(file),
      timeout: file.graphical && !isVideo(file) ? 60_000 : 180_000,
      signal: upload.signal,
      onProgress,
    });
  });
}
