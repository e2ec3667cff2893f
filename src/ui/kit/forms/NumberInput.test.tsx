import { act, fireEvent, render, screen, waitFor } from "@testing-library/react-native";
import type { ComponentProps } from "react";

import { alert } from "@/navigation/alert";
import { NumberInput } from "@/ui/kit/forms/NumberInput";

jest.mock("@/navigation/alert", () => ({ alert: jest.fn() }));

type Props = Partial<ComponentProps<typeof NumberInput>>;

const callback = jest.fn();
const box = () => screen.getByLabelText("数值");
const input = (props: Props) => <NumberInput aria-label="数值" callback={callback} {...props} />;

/** Types key by key, each time appending to the text that the box shows. */
function type(keys: string) {
  for (const key of keys) fireEvent.changeText(box(), `${box().props.value}${key}`);
}

beforeEach(() => callback.mockReset());

test("a number is reported when the field is left, unless it is too long", () => {
  render(input({ value: "12" }));
  type("5");
  expect(callback).not.toHaveBeenCalled();
  fireEvent(box(), "blur");
  fireEvent.changeText(box(), "1250000000");
  fireEvent(box(), "blur");
  expect(box().props.value).toBe("125");
  expect(callback.mock.calls).toEqual([[true, 125]]);
  expect(alert).toHaveBeenCalledWith("数值不能大于999999999");
});

test("a new value does not disturb the digits being typed", () => {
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

test("a number is reported when the screen closes", () => {
  render(input({ value: "25" }));
  fireEvent(box(), "focus");
  fireEvent.changeText(box(), "40");
  screen.unmount();
  expect(callback.mock.calls).toEqual([[true, 40]]);
});

test("a refused number is replaced by the stored one, unless the user is typing again", async () => {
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

test("a number typed over a rounded one does not continue its decimals", () => {
  render(input({ precision: 0 }));
  type("3.5");
  fireEvent(box(), "selectionChange", { nativeEvent: { selection: { start: 0, end: 1 } } });
  // The first digit equals the shown text, so only the second one is reported.
  fireEvent.changeText(box(), "45");
  expect(box().props.value).toBe("45");
});
