import type { RequestError } from "@/common/result";

/** Texts by the service's error id. */
export type ErrorTexts = Record<string, string> & { default_value: string };

const smsErrors: ErrorTexts = {
  invalid_business_limit_control: "你在1小时候内过于频繁验证身份了哦，请休息一下，1小时后再重试",
  default_value: "验证码发送失败",
};

/** What to tell the user about a failed request; without a table, about a code that could not be sent. */
export function getErrorMessage({ server_error_id, message }: RequestError, table = smsErrors): string {
  // Without an answer of the service there is only the message.
  return table[server_error_id ?? message] ?? table.default_value;
}
