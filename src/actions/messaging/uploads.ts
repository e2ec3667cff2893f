import { Client1 } from "@/client/client1";
import { isVideo } from "@/common/files";
import { Files, Posts } from "@/constants/domain";
import { uploadFile } from "@/platform/upload";
import type { FileInfo } from "@/records/messaging";
import { receivedPostUpdate } from "@/store/posts/actions";
import { getPost } from "@/store/posts/selectors";
import type { FileUploadData, StoredPost } from "@/store/posts/types";
import type { Thunk } from "@/store/types";

import { buildFileUploadDataFromPendingPostFile, generateId } from "./files/uploadData";

/** After so many failed uploads a file can only be deleted. */
export const MaxRetry = 3;

/** Refusals that no further attempt changes. */
const finalRefusals: Record<string, string | undefined> = {
  invalid_file_content: "文件内容不可识别",
  invalid_file_size: "文件大小超出限制",
  invalid_file_extension_length: "文件拓展名长度超出限制",
  invalid_file_pixel: "图片分辨率超出限制",
  invalid_file_number: "文件数量不合法",
  invalid_filename_length: "文件名长度超出限制",
};

export type FilePost = StoredPost & { file: FileUploadData };

/** Uploads the file of a pending post and notes on the post what became of it. */
export const uploadPostFile =
  (post: FilePost): Thunk<Promise<void>> =>
  async (dispatch, getState) => {
    const { id, file, retry = 0 } = post;
    const isWanted = () => !!getPost(getState(), id);
    const reply = await sendFile(post, isWanted).catch((): Reply => ({}));
    if (reply.file) {
      dispatch(receivedPostUpdate({ id, file: { ...file, ...reply.file } }));
      return;
    }
    const refusal = finalRefusals[reply.id ?? ""];
    dispatch(
      receivedPostUpdate({
        id,
        status: Posts.POST_STATUS_SEND_FAIL,
        retry: refusal ? MaxRetry : retry + 1,
        file: {
          ...file,
          status: Files.FileStatus.SendFail,
          upload_progress: 0,
          reason: refusal ?? "发送文件失败, 请重试",
        },
      }),
    );
  };

/** The stored file or the id of an error. */
interface Reply {
  file?: FileInfo;
  id?: string;
}

async function sendFile({ channel_id, file }: FilePost, isWanted: () => boolean): Promise<Reply> {
  const url = Client1.getFilesRoute();
  const upload = new AbortController();
  const { body } = await uploadFile({
    url,
    headers: { "X-Requested-With": "XMLHttpRequest", ...Client1.getAuthHeaders(url, "post") },
    fields: { channel_id, client_id: generateId() },
    file: buildFileUploadDataFromPendingPostFile(file),
    timeout: file.graphical && !isVideo(file) ? 60_000 : 180_000,
    signal: upload.signal,
    // The post is gone when the user has deleted it or signed out.
    onProgress: () => {
      if (!isWanted()) upload.abort();
    },
  });
  return JSON.parse(body) as Reply;
}
