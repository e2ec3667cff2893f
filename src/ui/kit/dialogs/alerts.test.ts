import { makeFormatter } from "@/i18n/formatter";
import { alert } from "@/navigation/alert";

import { alertErrorIfInvalidPermissions, alertErrorWithFallback } from "./alerts";

jest.mock("@/navigation/alert", () => ({ alert: jest.fn() }));
beforeEach(() => jest.mocked(alert).mockClear());

const refusal = (message: string, status_code?: number) => ({
  error: Object.assign(new Error(message), { status_code }),
});

test.each([
  ["名称已存在", "名称已存在"],
  ["", "保存失败：a"],
  ["Network request failed", "保存失败：a"],
])("an error with the message %j is shown as %j", (message, shownText) => {
  const intl = makeFormatter("zh-CN", {});
  const fallback = { id: "unknown" as never, defaultMessage: "保存失败：{name}" };
  alertErrorWithFallback(intl, new Error(message), fallback, { name: "a" });
  expect(alert).toHaveBeenCalledWith("", shownText, undefined);
});

test.each([
  [[refusal("忙", 500), { data: 1 }, refusal("无权限", 403), refusal("也无权限", 403)], [["无权限"]]],
  [refusal("无权限", 403), [["无权限"]]],
  [[refusal("忙", 500), { data: 1 }], []],
])("only the first missing permission is reported", (results, alerts) => {
  alertErrorIfInvalidPermissions(results);
  expect(jest.mocked(alert).mock.calls).toEqual(alerts);
});
