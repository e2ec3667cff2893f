import { fireEvent, render, screen } from "@testing-library/react-native";

import { defaultDatameta } from "@/domain/defaultDatameta";
import { alert } from "@/navigation/alert";
import type { DataField } from "@/records/definitions";
import type { Task } from "@/records/tasks";
import { makeTask } from "@/testing/records";
import { showDatePicker } from "@/ui/kit/forms/showDatePicker";

import { DateFieldEditor } from "./DateFieldEditor";
import type { TaskValues } from "./taskValues";

jest.mock("@/navigation/alert");
jest.mock("@/ui/kit/forms/showDatePicker");

const at = (day: number) => new Date(2027, 0, day, 18);

/** Opens the date picker of the field, and returns a function that picks a date, and the mock that gets the date. */
function openPicker(field: DataField, getTask: () => Task) {
  const change = jest.fn();
  const values = { getTask, getError: () => {}, subscribe: () => () => {}, change };
  render(<DateFieldEditor field={field} values={values as unknown as TaskValues} />);
  fireEvent.press(screen.getByText(field.name));
  return { pick: jest.mocked(showDatePicker).mock.lastCall![0].onConfirmPress!, change };
}

test("an end is refused if a colleague moved the start past it while the picker was open", () => {
  let task = makeTask({ id: "a", begin_at: +at(4), end_at: +at(8) });
  const field = defaultDatameta.endAt();
  const { pick, change } = openPicker(field, () => task);
  pick(at(5));
  task = { ...task, begin_at: +at(7) };
  pick(at(5));
  expect(change.mock.calls).toEqual([[field, +at(5)]]);
  expect(alert).toHaveBeenCalledWith("截止时间必须晚于开始时间");
});

test("the service, not the app, checks the limits of a company's date field", () => {
  const max = { type: "max", value: +at(3), modifiable: true } as const;
  const field = { ...defaultDatameta.endAt(), id: "due", value_rules: [max] };
  const { pick, change } = openPicker(field, () => makeTask({ id: "a" }));
  pick(at(5));
  expect(change).toHaveBeenCalledWith(field, +at(5));
});
