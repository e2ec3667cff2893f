import { getShareError, isSendable } from "./getShareError";
import type { PreparedShare } from "./prepareShare";

const file = {} as PreparedShare["files"][number];
const fine: PreparedShare = {
  value: "",
  files: [file],
  totalSize: 100,
  isBroken: false,
  session: { url: "http://s", token: "t" },
  hasPermission: true,
};
const six = Array<typeof file>(6).fill(file);

/** The first cases have several obstacles: each also has those of the cases below it. */
test.each([
  [
    "file_error",
    { isBroken: true, session: null, hasPermission: false, files: six, totalSize: 101 },
    "",
    false,
  ],
  ["authentication_required", { session: null, hasPermission: false, files: six, totalSize: 101 }, "", false],
  ["enterprise_required", { hasPermission: false, files: six, totalSize: 101 }, "", false],
  ["permission", { hasPermission: false, files: six, totalSize: 101 }, "e", false],
  ["file_limit", { files: six, totalSize: 101 }, "e", false],
  ["max_file_size", { totalSize: 101 }, "e", false],
  [undefined, { files: [], value: " " }, "e", false],
  [undefined, { files: [], value: "a" }, "e", true],
  [undefined, { files: six.slice(1) }, "e", true],
  // `isSendable` does not check the enterprise.
  ["enterprise_required", {}, "", true],
])("the first obstacle to sharing is %s", (id, changes, enterpriseId, sendable) => {
  const share = { ...fine, ...changes };
  expect(getShareError(share, enterpriseId, 100)?.id).toBe(id && `mobile.extension.${id}`);
  expect(isSendable(share, 100)).toBe(sendable);
});
