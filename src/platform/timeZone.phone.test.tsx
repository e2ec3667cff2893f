import { reloadAppAsync } from "expo";

import { keepPage } from "./keepPage";
import { followTimeZone } from "./timeZone";

jest.mock("expo", () => ({ reloadAppAsync: jest.fn() }));

test("the app starts anew in another time zone, but not while something is being written", async () => {
  await followTimeZone();
  expect(reloadAppAsync).not.toHaveBeenCalled();
  jest
    .spyOn(Intl.DateTimeFormat.prototype, "resolvedOptions")
    .mockReturnValue({ timeZone: "Asia/Tokyo" } as never);
  const letPageGo = keepPage();
  await followTimeZone();
  expect(reloadAppAsync).not.toHaveBeenCalled();
  letPageGo();
  await followTimeZone();
  expect(reloadAppAsync).toHaveBeenCalledTimes(1);
});
