import { Status, Types } from "@/constants/posts";
import type { Id } from "@/records/common";
import { batchActions } from "@/store/batchActions";
import { getCurrentEnterpriseId } from "@/store/enterprise/selectors";
import * as actions from "@/store/posts/actions";
import type { FileUploadData, PendingPostGroup, StoredPost } from "@/store/posts/types";
import type { Thunk } from "@/store/types";
import { getCurrentUserId } from "@/store/users/selectors";

import { request } from "../request";
import { generateId } from "./files/uploadData";
import { loadStaffViewsIfNeed } from "../organisation/staffs";

export {
  postDeleted as deleteEphemeralPost,
  receivedFocusedPost as selectFocusedPost,
} from "@/store/posts/actions";

/** Returns a number far below zero, so that the ids of the posts sent with this one can count upwards from it. */
export const generatePendingId = () => -(1000 * Date.now() + Math.round(1000 * Math.random()));

export interface PostDraft {
  message?: string;
  mention_ids?: Id[];
  files?: FileUploadData[];
}

/** Shows the user's message at once, as one post for the text and one per file. `sendGroupPosts` sends them. */
export const createPendingPosts =
  (
    channelId: Id,
    { message, mention_ids, files = [] }: PostDraft,
  ): Thunk<{ groupId: string; pendingPosts: StoredPost[] }> =>
  (dispatch, getState) => {
    const firstId = generatePendingId();
    const contents: Pick<StoredPost, "type" | "message" | "mention_ids" | "file">[] = files.map((file) => ({
      type: Types.CustomFile,
      message: file.name,
      file,
    }));
    if (message) contents.unshift({ type: Types.CustomGeneric, message, mention_ids });

    const pendingPosts = contents.map((content, i): StoredPost => {
      const id = firstId + i;
      return {
        ...content,
        id,
        pending_id: id,
        enterprise_id: getCurrentEnterpriseId(getState()),
        channel_id: channelId,
        user_id: getCurrentUserId(getState()),
        props: {},
        create_at: Date.now(),
        status: Status.INIT,
        read: true,
        retry: 0,
      };
    });
    const group: PendingPostGroup = {
      id: generateId(),
      pending_ids: pendingPosts.map(({ id }) => id).reverse(),
    };
    dispatch(
      batchActions([
        actions.receivedPosts(pendingPosts, ""),
        actions.ephemeralPostIds(channelId, group.pending_ids),
        actions.receivedGroupPendingIds(group),
      ]),
    );
    return { groupId: group.id, pendingPosts };
  };

/** Creates a post that only this device shows, such as an answer of the assistant. */
export const createEphemeralPost = (
  channelId: Id,
  type: string,
  message: string,
  props: StoredPost["props"],
  userId?: Id,
) =>
  request(async (dispatch, getState) => {
    const author = userId || getCurrentUserId(getState());
    await dispatch(loadStaffViewsIfNeed([author]));
    const now = Date.now();
    const post: StoredPost = {
      id: now,
      enterprise_id: getCurrentEnterpriseId(getState()),
      channel_id: channelId,
      user_id: author,
      type,
      message,
      props,
      create_at: now,
      update_at: now,
      status: Status.NORMAL,
      read: true,
      receiver_id: author,
      receiver_count: 1,
      unread_count: 0,
    };
    dispatch(
      batchActions([actions.receivedPosts([post], ""), actions.ephemeralPostIds(channelId, [post.id])]),
    );
    return post;
  });
