import { act, fireEvent, screen } from "@testing-library/react-native";
import { KeyboardAvoidingView } from "react-native-keyboard-controller";

import { LegendList } from "@/platform/list";
import { renderWithStore } from "@/testing/store";

import { ChannelPicker, type PickedChannel } from "./ChannelPicker";

beforeEach(() => jest.useFakeTimers());
const pass = (ms: number) => act(() => jest.advanceTimersByTimeAsync(ms));

const render = (
  search: (term: string, start: number) => Promise<{ data: PickedChannel[] }>,
  more = () => {},
) => {
  const makeElement = () => (
    <ChannelPicker
      title="选择"
      label="最近消息"
      recent={{ items: [], hasFailed: false, more, retry() {} }}
      search={search}
      isExcluded={({ name }) => name === "excluded"}
      renderRow={() => null}
      answer={{ submit: async () => {}, cancel() {}, isTaken: () => false }}
    />
  );
  const { rerender } = renderWithStore(makeElement());
  return () => rerender(makeElement());
};

test("on phones, the keyboard of a search does not cover the button that confirms the choice", () => {
  render(async () => ({ data: [] }));
  fireEvent.press(screen.getByText("多选"));
  const [area] = screen
    .UNSAFE_getAllByType(KeyboardAvoidingView)
    .filter(({ props }) => props.behavior === "padding");
  expect(area?.findAllByProps({ children: "确定(0)" }).length).toBeGreaterThan(0);
});

const makePage = (from: number, name = "") =>
  Array.from({ length: 30 }, (_, i) => ({ id: `${from + i}`, name }));

test.each([
  ["known channels", [makePage(0), makePage(0), makePage(30), []]],
  ["channels that can't be chosen", [makePage(0), makePage(30, "excluded"), makePage(60, "excluded"), []]],
])("a search continues after a page of %s", async (_, pages) => {
  const search = jest.fn(async (_term: string, start: number) => ({ data: pages[start / 30]! }));
  render(search);
  fireEvent.press(screen.getByText("搜索"));
  fireEvent.changeText(screen.getByLabelText("搜索"), "a");
  await pass(400);
  expect(search).toHaveBeenCalledTimes(1);
  act(() => screen.UNSAFE_getByType(LegendList).props.onEndReached({ distanceFromEnd: 0 }));
  await pass(100);
  expect(search).toHaveBeenCalledWith("a", 60);
});

test("a short list requests its next page only once, however often it is rendered", () => {
  const more = jest.fn();
  const renderAgain = render(async () => ({ data: [] }), more);
  renderAgain();
  expect(more).toHaveBeenCalledTimes(1);
});
