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

/** Uploads a picture for the current company. Fails after a switch, so that no other company gets the picture. */
export const uploadFormalAvatar = (image: AvatarUploadData) =>
  request(async () => {
    const url = Client1.getUploadFormalImageRoute();
    return (await uploadImageForm<{ image: Image }>(image, "image", url)).image;
  });

/** Uploads a picture and returns the attachment that the feedback refers to. */
export const uploadFeedbackImage = (image: AvatarUploadData) =>
  toResult(
    uploadImageForm<{ attachment: { id: number } }>(
      image,
      "file",
      `${Client1.getFeedbacksRoute()}/upload`,
    ).then((reply) => reply.attachment),
  );

/** Uploads a picture and makes it the user's avatar, or passes it to `operateFunc` when that is given. */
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
    if (!data?.id) return { error: new Error("The service returned no picture.") };
    if (operateFunc) operateFunc(data);
    else {
      const change = await dispatch(updateCurrentStaffAvatar(data.id));
      if (change.error) return { error: change.error };
    }
    return { data: true };
  };
