import { DeviceEventEmitter } from "react-native";

import { openSocket, SESSION_REFUSED } from "./socket";

const mockConnect = jest.fn();
jest.mock("react-native/Libraries/WebSocket/NativeWebSocketModule", () => ({
  __esModule: true,
  default: {
    connect: (...all: unknown[]) => void mockConnect(...all),
    close() {},
    addListener() {},
    removeListeners() {},
  },
}));

test.each([
  ["Expected HTTP 101 response but was '401 Unauthorized'", true],
  ["Received bad response code from server: 401.", true],
  ["Connection reset", false],
])("a socket error %j means a refused session: %s", (message, isRefused) => {
  globalThis.WebSocket = jest.requireActual("react-native/Libraries/WebSocket/WebSocket").default;
  const onError = jest.fn();
  openSocket("ws://host", "http://host", { onOpen() {}, onMessage() {}, onError, onClose() {} });
  DeviceEventEmitter.emit("websocketFailed", { id: mockConnect.mock.lastCall![3], message });
  expect(onError.mock.calls.flat().includes(SESSION_REFUSED)).toBe(isRefused);
});
