import { act, fireEvent, render, screen } from "@testing-library/react-native";

import type { WebViewProps } from "@/platform/webView";

import PureWebViewScreen from "./PureWebViewScreen";
import WebPage from "./WebPage";
import WebPagePerf from "./WebPagePerf";

const home = "https://example.com/perf";
const mockState = {
  entities: { general: { config: { PerfURL: home } }, enterprise: { currentEnterpriseId: "e" } },
  views: { perf: { perfUrl: "" } },
  websocket: { lastConnectAt: 1 },
};
const mockGoBack = jest.fn();
let mockView: WebViewProps;

jest.mock("@/store/hooks", () => ({
  useSelector: <T,>(select: (state: typeof mockState) => T) => select(mockState),
}));
jest.mock("react-native-safe-area-context", () => ({
  useSafeAreaInsets: () => ({ top: 0, right: 0, bottom: 0, left: 0 }),
}));
jest.mock("@/platform/webView", () => ({
  WebView: (props: WebViewProps) => {
    mockView = props;
    const { useImperativeHandle } = jest.requireActual<typeof import("react")>("react");
    useImperativeHandle(props.ref, () => ({ goBack: mockGoBack }));
    return null;
  },
}));

beforeEach(() => jest.useFakeTimers());
afterEach(() => jest.useRealTimers());

const arriveAt = (url: string, canGoBack = false) => act(() => mockView.onNavigate?.({ url, canGoBack }));
const pressBack = () => {
  jest.advanceTimersByTime(1000);
  fireEvent.press(screen.getByRole("button"));
};
function open(perfUrl: string) {
  mockState.views.perf.perfUrl = perfUrl;
  if (mockView) screen.rerender(<WebPagePerf />);
  else render(<WebPagePerf />);
}

test("the back button follows the page history to the home page and ends there", () => {
  open(`${home}/review/7`);
  expect(mockView.uri).toBe(`${home}/review/7`);
  arriveAt(`${home}/review/7/score`, true);
  pressBack();
  expect(mockGoBack).toHaveBeenCalledTimes(1);

  arriveAt(`${home}/review/7`);
  pressBack();
  expect(mockView.uri).toBe(home);
  arriveAt(home);
  expect(screen.getByRole("button")).toBeDisabled();

  open(`${home}/review/8`);
  expect(mockView.uri).toBe(`${home}/review/8`);
  open("");
  expect(mockView.uri).toBe(home);
});

test.each([
  ["an external page", <WebPage key="page" uri="https://others.example" />],
  ["an agreement", <PureWebViewScreen key="page" componentId="" title="" uri="https://others.example" />],
])("%s is shown even with an error status, but not if it is unreachable", (_, page) => {
  render(page);
  act(() => mockView.onFail?.(true));
  expect(screen.queryByText("重试")).toBeNull();
  act(() => mockView.onFail?.(false));
  expect(screen.getByText("重试")).toBeOnTheScreen();
});

test("a page refused by the service is loaded again after a reconnection", () => {
  render(<WebPagePerf />);
  act(() => mockView.onFail?.(true));
  expect(screen.getByText("重试")).toBeOnTheScreen();
  mockState.websocket.lastConnectAt = 2;
  screen.rerender(<WebPagePerf />);
  expect(screen.queryByText("重试")).toBeNull();
});
