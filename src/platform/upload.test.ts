import { uploadFile } from "./upload";

const request = {
  open: jest.fn(),
  setRequestHeader: jest.fn(),
  send: jest.fn(),
  upload: { onprogress: (_: object) => {} },
  abort: () => request.onabort(),
  onabort: () => {},
};
const file = { uri: "file:///1.txt", name: "1.txt", type: "text/plain" };

beforeEach(() => {
  jest.clearAllMocks();
  Object.assign(globalThis, { XMLHttpRequest: jest.fn(() => request) });
});

test("an upload is sent and can be aborted", async () => {
  const upload = new AbortController();
  const send = () => uploadFile({ url: "https://host", file, timeout: 1000, signal: upload.signal });

  const sending = send();
  await Promise.resolve();
  expect(request.send).toHaveBeenCalledTimes(1);
  upload.abort();
  await expect(sending).rejects.toThrow("The upload was stopped");
  await expect(send()).rejects.toThrow();
  expect(request.send).toHaveBeenCalledTimes(1);
});

test("an upload times out only when it makes no progress", async () => {
  jest.useFakeTimers();
  const stopped = jest.fn();
  uploadFile({ url: "https://host", file, timeout: 1000 }).catch(stopped);
  await jest.advanceTimersByTimeAsync(0);
  for (let loaded = 1; loaded < 5; loaded++) {
    await jest.advanceTimersByTimeAsync(900);
    request.upload.onprogress({ loaded, total: 5 });
  }
  await jest.advanceTimersByTimeAsync(900);
  expect(stopped).not.toHaveBeenCalled();
  await jest.advanceTimersByTimeAsync(100);
  expect(stopped).toHaveBeenCalled();
});
