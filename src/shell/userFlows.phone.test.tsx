import type * as Library from "@testing-library/react-native/pure";
import type * as Native from "react-native";
import { WebSocket } from "ws";

import type { AppConfig } from "@/constants/appConfig";
import { connectToService } from "@/testing/connectToService";
import { fireLayoutEvents } from "@/testing/fireLayoutEvents";

import type * as Shell from "./App";
import { fixedId } from "../../service/core/data";

/** The stored data that remains when the phone ends the app. */
const mockDisk = new Map<string, string>();
const mockGet = async (key: string) => mockDisk.get(key) ?? null;
const mockSet = async (key: string, text: string) => void mockDisk.set(key, text);
const mockRemove = async (key: string) => void mockDisk.delete(key);
jest.mock("expo-secure-store", () => ({
  getItemAsync: mockGet,
  setItemAsync: mockSet,
  deleteItemAsync: mockRemove,
}));
jest.mock("@react-native-async-storage/async-storage", () => ({
  __esModule: true,
  default: { getItem: mockGet, setItem: mockSet, removeItem: mockRemove },
}));
jest.mock("react-native-mmkv", () => ({
  createMMKV: () => ({
    getString: (key: string) => mockDisk.get(key),
    set: (key: string, text: string) => void mockDisk.set(key, text),
    remove: (key: string) => mockDisk.delete(key),
    getAllKeys: () => [...mockDisk.keys()],
  }),
}));

const mockAppState = { now: "active", listeners: new Set<(state: string) => void>() };
jest.mock("@/platform/appState", () => ({
  getAppState: () => mockAppState.now,
  onAppStateChange(listener: (state: string) => void) {
    mockAppState.listeners.add(listener);
    return () => mockAppState.listeners.delete(listener);
  },
}));

const document = { uri: "file:///mock/cache/DocumentPicker/1.txt", name: "合同 2026（定稿）.txt" };
const mockPick = async () => ({ assets: [{ ...document, mimeType: "text/plain" }] });
jest.mock("expo-document-picker", () => ({ getDocumentAsync: mockPick }));
jest.mock("@react-native-community/netinfo", () =>
  jest.requireActual("@react-native-community/netinfo/jest/netinfo-mock"),
);
jest.mock("react-native-pdf-renderer", () => jest.requireActual("react-native").View);
jest.mock("expo-intent-launcher", () => ({}));

interface Part {
  headers: Record<string, string>;
  string?: string;
  uri?: string;
}

/** Sends the parts of React Native's own forms, as the native side of its requests does. */
class PhoneRequest {
  upload = {};
  status = 0;
  responseText = "";
  onload = () => {};
  onloadend = () => {};
  private url = "";
  private headers: Record<string, string> = {};
  open = (_method: string, url: string) => void (this.url = url);
  setRequestHeader = (name: string, value: string) => void (this.headers[name] = value);

  async send(form: { getParts: () => Part[] }) {
    const { File } = jest.requireActual("expo-file-system");
    const parts = form.getParts().map(({ headers, string, uri }) => {
      const lines = Object.entries(headers).map(([name, value]) => `${name}: ${value}\r\n`);
      return `--part\r\n${lines.join("")}\r\n${string ?? new File(uri).textSync()}\r\n`;
    });
    const headers = { ...this.headers, "Content-Type": "multipart/form-data; boundary=part" };
    const reply = await fetch(this.url, { method: "POST", headers, body: `${parts.join("")}--part--\r\n` });
    this.status = reply.status;
    this.responseText = await reply.text();
    this.onload();
    this.onloadend();
  }
}

let service: Awaited<ReturnType<typeof connectToService>>;
let ownFetch: typeof fetch;
let library: typeof Library;
let native: typeof Native;

/** Starts the app as in a new process, with all modules loaded again. */
function start() {
  mockAppState.now = "active";
  jest.resetModules();
  jest.requireActual("react-native-gesture-handler/jestSetup");
  native = jest.requireActual<typeof Native>("react-native");
  library = jest.requireActual<typeof Library>("@testing-library/react-native/pure");
  const config = jest.requireActual<{ AppConfig: typeof AppConfig }>("@/constants/appConfig");
  config.AppConfig.DefaultServerUrl = service.url;
  const { createElement } = jest.requireActual("react");
  const { App } = jest.requireActual<typeof Shell>("./App");
  const { default: FormData } = jest.requireActual("react-native/Libraries/Network/FormData");
  Object.assign(globalThis, { fetch: ownFetch, FormData, WebSocket, XMLHttpRequest: PhoneRequest });
  library.render(createElement(App));
}

function end() {
  mockAppState.now = "background";
  for (const listener of mockAppState.listeners) listener("background");
  mockAppState.listeners.clear();
  library.screen.unmount();
}

const wait = (ms: number) => library.act(() => new Promise<void>((resolve) => setTimeout(resolve, ms)));

/** Returns the last match, because the topmost screen comes last. */
const look = (text: string | RegExp) =>
  [...library.screen.queryAllByText(text), ...library.screen.queryAllByLabelText(text)].at(-1);

async function find(text: string | RegExp) {
  for (const end = Date.now() + 60_000; Date.now() < end; await wait(50)) {
    const found = look(text);
    if (found) return found;
    await fireLayoutEvents(library);
  }
  throw new Error(`There is no ${text}`);
}
const press = async (text: string | RegExp) => library.userEvent.press(await find(text));
const type = async (label: string, text: string) => library.fireEvent.changeText(await find(label), text);

/** The code of each screen is loaded when it opens, which is very slow the first time on a machine. */
jest.setTimeout(300_000);
for (const kind of ["error", "warn", "log"] as const) jest.spyOn(console, kind).mockImplementation(() => {});

beforeAll(async () => {
  service = await connectToService();
  ownFetch = fetch;
  start();
});
afterAll(async () => {
  end();
  await service.close();
});

test("a user signs in, sends a document and finds a draft again after a restart", async () => {
  await press("同意并接受");
  await press("能力复用");
  await press("立即使用");
  await press("同意");
  await type("手机", "13800000001");
  await type("密码", "demo1234");
  await press("立即登录");

  await press("消息");
  await press("熟悉新系统");
  await press("更多功能");
  const { File } = jest.requireActual("expo-file-system");
  const file = new File(document.uri);
  file.create({ intermediates: true });
  file.writeSync("第一条");
  await press("文件");
  const path = `/channels/${fixedId("welcome")}/posts`;
  await service.waitForRequests(path);
  const { token } = await service.dev<{ token: string }>("POST /session", { phone: "13800000002" });
  const headers = { Authorization: `BEARER ${token}` };
  const posts = await fetch(`${service.url}/api/v1${path}/0/before/1`, { headers });
  expect(await posts.json()).toMatchObject([{ message: document.name, file: { size: 9 } }]);

  await type("消息", "还没写完");
  end();
  start();
  await press("消息");
  await press(/还没写完/);
  await find(document.name);
});

if (process.env.EXPO_OS === "android") {
  test("the back key closes the emoji panel, then the channel", async () => {
    const goBack = async () => {
      await library.act(async () => native.DeviceEventEmitter.emit("hardwareBackPress"));
      await wait(300);
    };
    await press("表情");
    await find("键盘");
    await goBack();
    expect(look("键盘")).toBeUndefined();
    await find("表情");
    await goBack();
    expect(look("表情")).toBeUndefined();
  });
}
