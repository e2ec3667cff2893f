import { fireEvent, render, screen } from "@testing-library/react-native";
import { useState } from "react";

import { alert } from "@/navigation/alert";

import type { Limits } from "./clampNumber";
import { NumberStepper } from "./NumberStepper";

jest.mock("@/navigation/alert", () => ({ alert: jest.fn() }));

function Hours({ disabled = false, ...limits }: Limits & { disabled?: boolean }) {
  const [hours, setHours] = useState(30);
  return (
    <NumberStepper
      id="a"
      label="工时"
      value={String(hours)}
      disabled={disabled}
      onChange={setHours}
      {...limits}
    />
  );
}

const field = () => screen.getByLabelText("工时");
const show = (text: string) => {
  fireEvent.changeText(field(), text);
  return field().props.value;
};

it("lowers a number above the maximum, and restores the previous one after a number that is too long", () => {
  render(<Hours maxValue={8} maxLength={1} />);
  fireEvent(field(), "focus");
  fireEvent.press(screen.getByLabelText("工时减一"));
  expect(field().props.value).toBe("8");
  expect(["1", "12"].map(show)).toEqual(["1", "8"]);
  expect(alert).toHaveBeenCalledWith("工时不能大于8");
});

it("accepts half hours typed key by key", () => {
  render(<Hours maxValue={48} />);
  expect(["", "07", "7.", "7.5", "7.5.", "75"].map(show)).toEqual(["0", "7", "7.", "7.5", "7.5", "48"]);
  show("7.");
  fireEvent(field(), "blur");
  expect(field().props.value).toBe("7");
  expect([".", ".5", "８。２", "0.33333", "1,020"].map(show)).toEqual(["0.", "0.5", "8.2", "0.333", "48"]);
  // A sign that replaces the whole number, and the digit after it.
  expect(["+", "05"].map(show)).toEqual(["0", "5"]);
});

it("keeps the decimals when an hour is subtracted", () => {
  render(<Hours maxValue={48} />);
  show("8.2");
  fireEvent(field(), "focus");
  fireEvent.press(screen.getByLabelText("工时减一"));
  expect(field().props.value).toBe("7.2");
});

it("does not change while it is disabled", () => {
  render(<Hours />);
  fireEvent(field(), "focus");
  expect(screen.getByLabelText("工时加一")).toBeVisible();
  screen.rerender(<Hours disabled />);
  expect(screen.queryByLabelText("工时加一")).toBeNull();
});
