import { reloadAppAsync } from "expo";

import { preventReload } from "./preventReload";
import { reloadOnTimeZoneChange } from "./timeZone";

jest.mock("expo", () => ({ reloadAppAsync: jest.fn() }));

test("the app reloads in a new time zone, but not while something is being written", async () => {
  await reloadOnTimeZoneChange();
  expect(reloadAppAsync).not.toHaveBeenCalled();
  jest
    .spyOn(Intl.DateTimeFormat.prototype, "resolvedOptions")
    .mockReturnValue({ timeZone: "Asia/Tokyo" } as never);
  const allowReload = preventReload();
  await reloadOnTimeZoneChange();
  expect(reloadAppAsync).not.toHaveBeenCalled();
  allowReload();
  await reloadOnTimeZoneChange();
  expect(reloadAppAsync).toHaveBeenCalledTimes(1);
});
