import { fireEvent, render, screen } from "@testing-library/react-native";

import { alert } from "@/navigation/alert";

import { NameInput } from "./NameInput";

jest.mock("@/navigation/alert");

const end = jest.fn();
const makeField = (name: string) => <NameInput name={name} onEnd={end} onUnsaved={() => {}} />;

test("on iPhones, the user learns why the service refuses a long name", () => {
  render(makeField(""));
  const field = screen.getByLabelText("目标名称");
  fireEvent.changeText(field, "长".repeat(40));
  fireEvent(field, "blur");
  expect(end).toHaveBeenCalledWith("长".repeat(40));
  expect(alert).toHaveBeenCalledWith("目标名称不能多于32个字");
});

test("a field without input does not undo a colleague's new name", () => {
  render(makeField("旧"));
  screen.rerender(makeField("新"));
  fireEvent(screen.getByLabelText("目标名称"), "blur");
  expect(end).toHaveBeenLastCalledWith("");
});
