import NetInfo, { type NetInfoState } from "@react-native-community/netinfo";

import { sendRequest } from "./http";

jest.mock("@react-native-community/netinfo", () => ({
  configure: jest.fn(),
  fetch: jest.fn(),
  addEventListener: jest.fn(),
}));

const answer = { ok: true, headers: new Headers(), url: "", text: async () => "" };
const request = { method: "get", headers: {}, credentials: "include", timeout: 20 } as const;

test("a request waits for the network until its timeout", async () => {
  const ask = jest
    .spyOn(globalThis, "fetch")
    .mockReset()
    .mockResolvedValue(answer as never);
  const state = (isConnected: boolean) => ({ isConnected }) as NetInfoState;
  let reportState = (_: NetInfoState) => {};
  jest.mocked(NetInfo.fetch).mockResolvedValue(state(false));
  jest.mocked(NetInfo.addEventListener).mockImplementation((listener) => {
    reportState = listener;
    listener(state(false));
    return () => {};
  });
  const waiting = { ...request, waitsForConnection: true };
  await expect(sendRequest("https://host", waiting)).rejects.toThrow();
  expect(ask).not.toHaveBeenCalled();

  const sending = sendRequest("https://host", { ...waiting, timeout: 5000 });
  await new Promise(process.nextTick);
  reportState(state(true));
  expect(await sending).toMatchObject({ ok: true });
});
