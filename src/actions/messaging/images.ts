import { Client1 } from "@/client/client1";
import type { Result } from "@/common/result";
import type { Image } from "@/records/organisation";
import type { Thunk } from "@/store/types";

import { request, toResult } from "../request";
import type { AvatarUploadData } from "./files/uploadData";
import { generateId } from "./files/uploadData";
import { updateCurrentStaffAvatar } from "../organisation/staffs";

/** Uploads a picture that belongs to no channel. */
const uploadImageForm = <R>({ filename, mimeType, path }: AvatarUploadData, part: string, url: string) =>
  Client1.upload<R>({
    url,
    fields: { client_id: generateId() },
    file: { uri: path, name: filename, type: mimeType },
    part,
    timeout: 60_000,
  });

/** For the company that the user is in: what he picked there must not end up in the one that he enters meanwhile. */
export const uploadFormalAvatar = (image: AvatarUploadData) =>
  request(async () => {
    const url = Client1.getUploadFormalImageRoute();
    return (await uploadImageForm<{ image: Image }>(image, "image", url)).image;
  });

/** Gives the attachment that a feedback then names. */
export const uploadFeedbackImage = (image: AvatarUploadData) =>
  toResult(
    uploadImageForm<{ attachment: { id: number } }>(
      image,
      "file",
      `${Client1.getFeedbacksRoute()}/upload`,
    ).then((reply) => reply.attachment),
  );

/** Makes the picture the user's avatar, unless `operateFunc` takes it for something else. */
export const uploadImage =
  ({
    image,
    operateFunc,
  }: {
    image: AvatarUploadData;
    operateFunc?: (image: Image) => void;
  }): Thunk<Promise<Result<true>>> =>
  async (dispatch) => {
    const { data, error } = await dispatch(uploadFormalAvatar(image));
    if (error) return { error };
    if (!data?.id) return { error: new Error("The service gave no picture.") };
    if (operateFunc) operateFunc(data);
    else {
      const change = await dispatch(updateCurrentStaffAvatar(data.id));
      if (change.error) return { error: change.error };
    }
    return { data: true };
  };
