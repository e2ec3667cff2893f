/* global jest */
// Saved for `connectToService`: later, `fetch` is replaced by the phone's stand-in, which reaches no network.
globalThis.nodeFetch = fetch;
// The JavaScript engine of phones lacks `toSorted`.
delete Array.prototype.toSorted;

jest.mock("react-native-worklets", () => require("react-native-worklets/src/mock"));
jest.mock("react-native-keyboard-controller", () => require("react-native-keyboard-controller/jest"));
jest.mock("react-native-permissions", () => require("react-native-permissions/mock"));
jest.mock("@react-native-async-storage/async-storage", () =>
  require("@react-native-async-storage/async-storage/jest/async-storage-mock"),
);
jest.mock(
  "react-native-safe-area-context",
  () => require("react-native-safe-area-context/jest/mock").default,
);
jest.mock("react-native-nitro-modules", () => ({}));
jest.mock("react-native-webview", () => ({ WebView: require("react-native").View }));
jest.mock("@preeternal/react-native-cookie-manager", () => ({
  __esModule: true,
  default: {
    get: jest.fn(async () => ({})),
    set: jest.fn(async () => true),
    clearByName: jest.fn(async () => true),
    clearAllStores: jest.fn(async () => true),
    getCookieHeader: jest.fn(async () => ""),
  },
}));
// Looking for missing native modules costs each test file a second.
jest.mock("expo", () => ({ ...jest.requireActual("expo"), requireOptionalNativeModule: () => null }));
jest.mock("@/platform/notifications", () => require("@/platform/notifications.web"));
jest.mock("@testing-library/react-native", () => {
  const library = jest.requireActual("@testing-library/react-native");
  // A request to the local service can take seconds on a busy machine.
  library.configure({ asyncUtilTimeout: 10_000 });
  return library;
});
jest.mock("expo-secure-store", () => {
  const items = new Map();
  return {
    getItemAsync: async (key) => items.get(key) ?? null,
    setItemAsync: async (key, value) => void items.set(key, value),
    deleteItemAsync: async (key) => void items.delete(key),
  };
});
jest.mock("expo-video", () => ({
  VideoView: require("react-native").View,
  useVideoPlayer: () => ({ addListener: () => ({ remove() {} }), play() {}, pause() {} }),
}));
