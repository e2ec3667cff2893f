import { fireEvent, render, screen } from "@testing-library/react-native";

import { alert } from "@/navigation/alert";

import { NameInput } from "./NameInput";

jest.mock("@/navigation/alert");

test("on iPhones, the user learns why the service refuses a long name", () => {
  const end = jest.fn();
  render(<NameInput name="" onEnd={end} onUnsaved={() => {}} />);
  const field = screen.getByLabelText("目标名称");
  fireEvent.changeText(field, "长".repeat(40));
  fireEvent(field, "blur");
  expect(end).toHaveBeenCalledWith("长".repeat(40));
  expect(alert).toHaveBeenCalledWith("目标名称不能多于32个字");
});
