import { getFormattedFileSize } from "@/client/files";
import type { MessageId, MessageValues } from "@/i18n/formatter";
import type { Id } from "@/records/common";

import type { PreparedShare } from "./prepareShare";

export const MAX_FILE_COUNT = 5;

interface ShareError {
  id: MessageId;
  values?: MessageValues;
}

/** Whether there is content and it can be sent. */
export const isSendable = (
  { session, hasPermission, isBroken, value, files, totalSize }: PreparedShare,
  maxSize: number,
) =>
  !!session &&
  hasPermission &&
  !isBroken &&
  (!!value.trim() || files.length > 0) &&
  files.length <= MAX_FILE_COUNT &&
  totalSize <= maxSize;

/** Returns the first reason why the content cannot be shared. */
export function getShareError(
  share: PreparedShare,
  enterpriseId: Id,
  maxSize: number,
): ShareError | undefined {
  const { isBroken, session, hasPermission, files, totalSize } = share;
  if (isBroken) return { id: "mobile.extension.file_error" };
  // Checked before the enterprise: a signed-out user has none either, and could not choose one.
  if (!session) return { id: "mobile.extension.authentication_required" };
  if (!enterpriseId) return { id: "mobile.extension.enterprise_required" };
  if (!hasPermission) return { id: "mobile.extension.permission" };
  if (files.length > MAX_FILE_COUNT) return { id: "mobile.extension.file_limit" };
  if (totalSize > maxSize) {
    return {
      id: "mobile.extension.max_file_size",
      values: { size: getFormattedFileSize({ size: maxSize }) },
    };
  }
}
