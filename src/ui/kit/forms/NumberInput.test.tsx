import { act, fireEvent, render, screen, waitFor } from "@testing-library/react-native";
import type { ComponentProps } from "react";

import * as deviceInfo from "@/platform/deviceInfo";
import { NumberInput } from "@/ui/kit/forms/NumberInput";

type Props = Partial<ComponentProps<typeof NumberInput>>;

const callback = jest.fn();
const box = () => screen.getByLabelText("数值");
const input = (props: Props) => <NumberInput aria-label="数值" callback={callback} {...props} />;

/** Key by key, each after what the box shows then. */
function type(keys: string) {
  for (const key of keys) fireEvent.changeText(box(), `${box().props.value}${key}`);
}

beforeEach(() => callback.mockReset());

test.each<[keys: string, props: Props, shown: string, call: [boolean, number] | null]>([
  ["12.3456", {}, "12.345", [true, 12.345]],
  ["1a-2", {}, "12", [true, 12]],
  ["７。５", {}, "7.5", [true, 7.5]],
  ["1,234,567,890", {}, "123456789", [true, 123456789]],
  ["12,345,678.955", {}, "12345678.955", [true, 12345678.955]],
  ["25", { minValue: 10 }, "25", [true, 25]],
  ["5", { minValue: 10 }, "10", [true, 10]],
  ["-5", { minValue: 0, minusAllowed: true }, "0", [true, 0]],
  ["150", { maxValue: 100 }, "100", [true, 100]],
  ["2.35", { precision: 1 }, "2.4", [true, 2.4]],
  ["1.005", { precision: 1 }, "1", [true, 1]],
  ["1.005", { precision: 2 }, "1.01", [true, 1.01]],
  ["-2.35", { precision: 1, minusAllowed: true }, "-2.4", [true, -2.4]],
  [".5", { decimalAllowed: true }, "0.5", [true, 0.5]],
  ["0", {}, "0", [true, 0]],
  ["-", { minusAllowed: true }, "", null],
  [".", { decimalAllowed: true }, "", null],
  ["", {}, "", [false, -1]],
])("%j with %j", (keys, props, shown, call) => {
  render(input(props));
  type(keys);
  expect(callback).not.toHaveBeenCalled();
  fireEvent(box(), "blur");
  expect(box().props.value).toBe(shown);
  expect(callback.mock.calls).toEqual(call ? [call] : []);
});

test("the comma is the point on a phone whose keys have no other", () => {
  const region = jest.replaceProperty(deviceInfo, "HAS_DECIMAL_COMMA", true);
  render(input({ precision: 1 }));
  type("1,5");
  expect(box().props.value).toBe("1.5");
  for (const pasted of ["1,200.50", "1,200"]) {
    fireEvent.changeText(box(), pasted);
    expect(Number(box().props.value)).toBe(parseFloat(pasted.replace(",", "")));
  }
  region.restore();
});

test("the number that was there already is not reported; a new value replaces what was typed", () => {
  render(input({ value: "12" }));
  type(".0");
  fireEvent(box(), "blur");
  expect(callback).not.toHaveBeenCalled();
  type("3");
  screen.rerender(input({ value: "7" }));
  expect(box().props.value).toBe("7");
});

test("a sign typed over the whole number does not make the next digits a part of it", () => {
  render(input({ value: "300" }));
  fireEvent(box(), "focus");
  fireEvent.changeText(box(), "+");
  type("50");
  expect(box().props.value).toBe("50");
  type("+1");
  expect(box().props.value).toBe("501");
});

test("a change that is taken back before its value has come is reported too", () => {
  render(input({ value: "12" }));
  for (const text of ["123", "12", "12"]) {
    fireEvent.changeText(box(), text);
    fireEvent(box(), "blur");
  }
  expect(callback.mock.calls).toEqual([
    [true, 123],
    [true, 12],
  ]);
});

test("a new value does not get between the digits that the user is typing", () => {
  render(input({ value: "12" }));
  fireEvent(box(), "focus");
  screen.rerender(input({ value: "3" }));
  expect(box().props.value).toBe("3");
  type("5");
  screen.rerender(input({ value: "7" }));
  type("0");
  fireEvent.changeText(box(), "");
  screen.rerender(input({ value: "8" }));
  type("350");
  fireEvent(box(), "blur");
  expect(callback.mock.calls).toEqual([[true, 350]]);
});

test("a box that goes with its screen tells its number, too", () => {
  render(input({ value: "25" }));
  fireEvent(box(), "focus");
  fireEvent.changeText(box(), "40");
  screen.unmount();
  expect(callback.mock.calls).toEqual([[true, 40]]);
});

test("a number that is refused gives way to the value, but not under the user's fingers", async () => {
  callback.mockResolvedValue(false);
  render(input({ value: "25" }));
  fireEvent.changeText(box(), "40");
  fireEvent(box(), "blur");
  await waitFor(() => expect(box().props.value).toBe("25"));

  fireEvent.changeText(box(), "50");
  fireEvent(box(), "blur");
  fireEvent(box(), "focus");
  fireEvent.changeText(box(), "6");
  await act(async () => {});
  expect(box().props.value).toBe("6");
});
