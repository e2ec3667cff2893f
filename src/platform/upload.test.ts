import { AbortController as PhoneAbortController } from "abort-controller";

import { uploadFile } from "./upload";

test("a phone's upload goes out and can be stopped", async () => {
  const request = {
    open: jest.fn(),
    setRequestHeader: jest.fn(),
    send: jest.fn(),
    abort: () => request.onabort(),
    onabort: () => {},
  };
  Object.assign(globalThis, { XMLHttpRequest: jest.fn(() => request) });
  const upload = new PhoneAbortController();
  const signal = upload.signal as AbortSignal;
  const file = { uri: "file:///1.txt", name: "1.txt", type: "text/plain" };
  const send = () => uploadFile({ url: "https://host", file, timeout: 1000, signal });

  const sending = send();
  await Promise.resolve();
  expect(request.send).toHaveBeenCalledTimes(1);
  upload.abort();
  await expect(sending).rejects.toThrow("The upload was stopped");
  await expect(send()).rejects.toThrow("The upload was stopped");
  expect(request.send).toHaveBeenCalledTimes(1);
});
