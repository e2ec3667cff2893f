import { Platform } from "react-native";

import { GeneralTypes } from "@/constants/actionTypes";
import type { SocketListener } from "@/platform/socket";
import { makeStore } from "@/testing/store";

import { close, getSocketAddress, init, renew } from "./socket";

const sockets: (SocketListener & { isClosed: boolean })[] = [];
jest.mock("@/platform/socket", () => ({
  ...jest.requireActual("@/platform/socket"),
  openSocket: (_url: string, _origin: string, listener: SocketListener) => {
    const socket = { ...listener, isClosed: false };
    sockets.push(socket);
    return { state: "open", send: () => {}, close: () => (socket.isClosed = true) };
  },
}));

const secure = { WebsocketSecurePort: "8443" };

it.each([
  ["web", "https://example.com", {}, "wss://example.com:443/api/v1/websocket"],
  ["web", "https://example.com/app", secure, "wss://example.com:8443/app/api/v1/websocket"],
  ["web", "http://localhost:8090", {}, "ws://localhost:8090/api/v1/websocket"],
  ["web", "https://a", { WebsocketURL: "ws://b/live" }, "ws://b:80/live/api/v1/websocket"],
  ["android", "https://example.com", {}, "https://example.com/api/v1/websocket"],
] as const)("on %s, connects for %s to the right URL", (os, serverUrl, config, url) => {
  jest.replaceProperty(Platform, "OS", os);
  expect(getSocketAddress(serverUrl, config).url).toBe(url);
  jest.restoreAllMocks();
});

describe("a broken connection", () => {
  const { dispatch } = makeStore();
  dispatch({ type: GeneralTypes.CLIENT_CONFIG_RECEIVED, data: { WebsocketURL: "ws://service" } });

  beforeEach(() => {
    jest.useFakeTimers();
    sockets.length = 0;
    dispatch(init());
  });

  it("is reopened at growing intervals until it holds", () => {
    const waits = [3, 3, 3, 12, 15];
    for (const wait of waits) {
      const count = sockets.length;
      sockets.at(-1)!.onClose();
      jest.advanceTimersByTime(wait * 1000 - 1);
      expect(sockets).toHaveLength(count);
      jest.advanceTimersByTime(1);
      expect(sockets).toHaveLength(count + 1);
    }
    sockets.at(-1)!.onOpen();
    sockets.at(-1)!.onClose();
    jest.advanceTimersByTime(3000);
    expect(sockets).toHaveLength(waits.length + 2);
  });

  it("stays closed after close, whatever the old socket still reports", () => {
    sockets[0]!.onClose();
    dispatch(close());
    dispatch(init());
    dispatch(close());
    sockets[1]!.onClose();
    dispatch(renew());
    jest.advanceTimersByTime(60_000);
    expect(sockets.map(({ isClosed }) => isClosed)).toEqual([false, true]);
  });

  it("is detected by pings when the socket only seems open", () => {
    const [socket] = sockets;
    socket!.onOpen();
    socket!.onMessage('{"seq_reply":1}');
    // A service that does not reply to pings is not given up for that.
    jest.advanceTimersByTime(90_000);
    expect(socket!.isClosed).toBe(false);
    socket!.onMessage('{"seq_reply":2}');
    jest.advanceTimersByTime(63_000);
    expect(sockets.map(({ isClosed }) => isClosed)).toEqual([true, false]);
  });

  it("is replaced when it never opens", () => {
    jest.advanceTimersByTime(33_000);
    expect(sockets.map(({ isClosed }) => isClosed)).toEqual([true, false]);
  });

  it("is replaced when the service does not answer", () => {
    sockets[0]!.onOpen();
    dispatch(renew());
    jest.advanceTimersByTime(3000);
    expect(sockets.map(({ isClosed }) => isClosed)).toEqual([true, false]);
  });
});
