import { fireEvent, render, screen } from "@testing-library/react-native";

import { alert } from "@/navigation/alert";

import { NameInput } from "./NameInput";

jest.mock("@/navigation/alert");

const [end, keepUnsaved] = [jest.fn(), jest.fn()];
const makeField = (name: string) => <NameInput name={name} onEnd={end} onUnsaved={keepUnsaved} />;

test("on iPhones, the user learns why the service refuses a long name", () => {
  render(makeField(""));
  const field = screen.getByLabelText("目标名称");
  fireEvent.changeText(field, "长".repeat(40));
  fireEvent(field, "blur");
  expect(end).toHaveBeenCalledWith("长".repeat(40));
  expect(alert).toHaveBeenCalledWith("目标名称不能多于32个字");
});

test("a field without input does not undo a colleague's new name", () => {
  for (const leave of [() => fireEvent(screen.getByLabelText("目标名称"), "blur"), () => screen.unmount()]) {
    render(makeField("旧"));
    screen.rerender(makeField("新"));
    leave();
  }
  expect(end).toHaveBeenLastCalledWith("");
  expect(keepUnsaved).not.toHaveBeenCalled();
});
