import { fireEvent, render, screen } from "@testing-library/react-native";

import { defaultDatameta } from "@/domain/defaultDatameta";
import { alert } from "@/navigation/alert";
import { makeTask } from "@/testing/records";
import { showDatePicker } from "@/ui/kit/forms/showDatePicker";

import { DateFieldEditor } from "./DateFieldEditor";
import type { TaskValues } from "./taskValues";

jest.mock("@/navigation/alert");
jest.mock("@/ui/kit/forms/showDatePicker");

const at = (day: number) => new Date(2027, 0, day, 18);

test("an end is refused if a colleague moved the start past it while the picker was open", () => {
  let task = makeTask({ id: "a", begin_at: +at(4), end_at: +at(8) });
  const change = jest.fn();
  const values = { getTask: () => task, getError: () => {}, subscribe: () => () => {}, change };
  const field = defaultDatameta.endAt();
  render(<DateFieldEditor field={field} values={values as unknown as TaskValues} />);
  fireEvent.press(screen.getByText(field.name));
  const { onConfirmPress } = jest.mocked(showDatePicker).mock.lastCall![0];
  onConfirmPress!(at(5));
  task = { ...task, begin_at: +at(7) };
  onConfirmPress!(at(5));
  expect(change.mock.calls).toEqual([[field, +at(5)]]);
  expect(alert).toHaveBeenCalledWith("截止时间必须晚于开始时间");
});
