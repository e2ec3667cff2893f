import type { RequestError } from "@/common/result";

/** Messages by the service's error id. */
export type ErrorTexts = Record<string, string> & { default_value: string };

const smsErrors: ErrorTexts = {
  invalid_business_limit_control: "你在1小时候内过于频繁验证身份了哦，请休息一下，1小时后再重试",
  default_value: "验证码发送失败",
};

/** Returns the message for a failed request. The default table is for verification codes that could not be sent. */
export function getErrorMessage({ server_error_id, message }: RequestError, table = smsErrors): string {
  // An error without a response from the service has only a message.
  return table[server_error_id ?? message] ?? table.default_value;
}
