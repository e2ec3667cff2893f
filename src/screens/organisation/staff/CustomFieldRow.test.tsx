import { act, fireEvent, render, screen } from "@testing-library/react-native";

import { alert } from "@/navigation/alert";
import type { DataField } from "@/records/definitions";

import { CustomFieldRow } from "./CustomFieldRow";

jest.mock("@/navigation/alert", () => ({ alert: jest.fn() }));

const field = {
  id: "desk",
  name: "工位号",
  form_type: "Number",
  value_rules: [
    { type: "min", value: 10 },
    { type: "max", value: 500 },
  ],
  props: { unit: "号" },
} as unknown as DataField;

const onChange = jest.fn(async (_?: string | number) => true);
const box = () => screen.getByLabelText("工位号");
const type = (text: string) => fireEvent.changeText(box(), text);
const wait = () => act(() => jest.advanceTimersByTimeAsync(300));

beforeEach(() => {
  jest.useFakeTimers();
  onChange.mockClear();
  render(<CustomFieldRow field={field} value={20} onChange={onChange} disabled={false} />);
});
afterEach(() => jest.useRealTimers());

test("a number is saved when typing pauses, but one below the minimum only when the field is left", async () => {
  type("2");
  await wait();
  type("25");
  type("250");
  await wait();
  type("2500");
  await wait();
  type("5");
  await wait();
  fireEvent(box(), "blur");
  await wait();
  expect(onChange.mock.calls).toEqual([[250], [500], [10]]);
  type("3");
  type("");
  expect(onChange).toHaveBeenLastCalledWith(undefined);
  await wait();
  expect(onChange).toHaveBeenCalledTimes(4);
});

test("the stored number replaces a refused one, and the last typed one is saved after the screen closes", async () => {
  onChange.mockResolvedValueOnce(false);
  type("30");
  await wait();
  expect(alert).toHaveBeenCalledWith("修改失败, 请稍后再试!");
  expect(box().props.value).toBe("20");

  type("40");
  screen.unmount();
  await wait();
  expect(onChange).toHaveBeenLastCalledWith(40);
});

test.each([
  [undefined, "3.5", "35"],
  [2, "3.149", "3.14"],
  [2, ".5", "0.5"],
])("a number field with %s decimals turns %s into %s", (precision, typed, shown) => {
  const withDecimals = { ...field, props: { precision } } as DataField;
  screen.rerender(
    <CustomFieldRow field={withDecimals} value={undefined} onChange={onChange} disabled={false} />,
  );
  type(typed);
  expect(box().props.value).toBe(shown);
});

test("a number without a limit may be long, but no part of a too long one is saved", async () => {
  const unlimited = { ...field, value_rules: [] } as DataField;
  screen.rerender(
    <CustomFieldRow field={unlimited} value={undefined} onChange={onChange} disabled={false} />,
  );
  type("330106198001");
  expect(box().props.value).toBe("330106198001");

  await wait();
  type("3301061980015");
  await wait();
  expect(onChange.mock.calls).toEqual([[330106198001], [20]]);
});
