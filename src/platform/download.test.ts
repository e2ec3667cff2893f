import { createDownloadResumable } from "expo-file-system/legacy";

import { downloadFile } from "./download";

jest.mock("expo-file-system/legacy", () => ({ createDownloadResumable: jest.fn() }));

test("a download that an iPhone continues while the app is suspended is not stopped at the return", async () => {
  jest.useFakeTimers();
  let stop = () => {};
  const downloadAsync = () => new Promise<void>((resolve) => (stop = resolve));
  const cancelAsync = jest.fn(async () => stop());
  jest.mocked(createDownloadResumable).mockReturnValue({ downloadAsync, cancelAsync } as never);
  const download = downloadFile({ url: "https://host/1", target: "file:///1", timeout: 30_000 });
  const failure = expect(download).rejects.toThrow("The download was stopped");
  await jest.advanceTimersByTimeAsync(0);

  // The clock goes on, but timers do not fire.
  jest.setSystemTime(Date.now() + 60_000);
  await jest.advanceTimersByTimeAsync(30_000);
  expect(cancelAsync).not.toHaveBeenCalled();
  await jest.advanceTimersByTimeAsync(30_000);
  await failure;
});
