import { fireEvent, render, screen } from "@testing-library/react-native";

import { DateSetting } from "@/ui/kit/forms/DateSetting";
import { showDatePicker } from "@/ui/kit/forms/showDatePicker";

jest.mock("@/ui/kit/forms/showDatePicker", () => ({ showDatePicker: jest.fn() }));

const onChange = jest.fn();
const field = (props: object) => (
  <DateSetting
    id="joinAt"
    label="入职时间"
    value={null}
    onChange={onChange}
    placeholder="请选择"
    {...props}
  />
);

test("a field opens the picker at its own date and reports the new one under its id", () => {
  render(field({ settingMode: "time", defaultValue: new Date(2026, 0, 31, 9, 5) }));
  fireEvent.press(screen.getByText("09:05"));
  const [picker] = jest.mocked(showDatePicker).mock.lastCall!;
  expect(picker).toMatchObject({ mode: "time", defaultValue: new Date(2026, 0, 31, 9, 5) });
  picker.onConfirmPress!(new Date(2026, 0, 31, 10));
  expect(onChange).toHaveBeenCalledWith("joinAt", new Date(2026, 0, 31, 10));
});

test("a disabled field cannot be changed", () => {
  jest.mocked(showDatePicker).mockClear();
  render(field({ disabled: true }));
  fireEvent.press(screen.getByText("请选择"));
  expect(showDatePicker).not.toHaveBeenCalled();
});
