import { reloadAppAsync } from "expo";

import { followTimeZone } from "./timeZone";

jest.mock("expo", () => ({ reloadAppAsync: jest.fn() }));

test("the app starts anew in another time zone, and only there", async () => {
  await followTimeZone();
  expect(reloadAppAsync).not.toHaveBeenCalled();
  jest
    .spyOn(Intl.DateTimeFormat.prototype, "resolvedOptions")
    .mockReturnValue({ timeZone: "Asia/Tokyo" } as never);
  await followTimeZone();
  expect(reloadAppAsync).toHaveBeenCalledTimes(1);
});
