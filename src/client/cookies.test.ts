import type { Cookie } from "@/platform/cookies";
import { getCookies, setCookie } from "@/platform/cookies";

import { ensureEnterpriseIdCookie, persistCookies } from "./cookies";

jest.mock("@/platform/cookies", () => ({ getCookies: jest.fn(), setCookie: jest.fn(async () => {}) }));
jest.mock("@/platform/fileLog", () => ({ FileLogger: { error: jest.fn() } }));

const named = (name: string, value: string, expires?: string): Cookie => ({ name, value, expires });

test.each<[string, Record<string, Cookie>, string | null]>([
  ["no cookie", {}, "2026-02-01T00:00:00.000Z"],
  ["another enterprise", { QELENTERPRISEID: named("QELENTERPRISEID", "other") }, "2026-02-01T00:00:00.000Z"],
  [
    "no cookie, but a user cookie with an expiry date",
    { QELUSERID: named("QELUSERID", "u", "2026-01-09") },
    "2026-01-09",
  ],
  ["the same enterprise", { QELENTERPRISEID: named("QELENTERPRISEID", "e") }, null],
])("the enterprise cookie is written unless it is up to date: %s", async (_case, cookies, expires) => {
  jest.useFakeTimers({ now: Date.parse("2026-01-01T00:00:00Z") });
  jest.mocked(getCookies).mockResolvedValue(cookies);
  jest.mocked(setCookie).mockClear();
  await ensureEnterpriseIdCookie("e", "https://host", ".host");
  expect(jest.mocked(setCookie).mock.calls).toEqual(
    expires
      ? [["https://host", { name: "QELENTERPRISEID", value: "e", domain: ".host", path: "/", expires }]]
      : [],
  );
  jest.useRealTimers();
});

test("on iOS, cookies without an expiry date get one", async () => {
  const token = { ...named("QELTOKEN", "t"), httpOnly: true };
  const user = named("QELUSERID", "u", "2026-01-09");
  jest.mocked(getCookies).mockResolvedValue({ QELTOKEN: token, QELUSERID: user });
  jest.mocked(setCookie).mockClear();
  await persistCookies("https://host");
  const kept = { ...token, expires: expect.stringMatching(/Z$/) };
  expect(jest.mocked(setCookie).mock.calls).toEqual([["https://host", kept]]);
});

test("a failing cookie store causes no error", async () => {
  jest.mocked(getCookies).mockRejectedValue(new Error("no store"));
  await expect(ensureEnterpriseIdCookie("e", "https://host")).resolves.toBeUndefined();
});
