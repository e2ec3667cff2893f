import { fireEvent, render, screen } from "@testing-library/react-native";

import { dismissModal } from "@/navigation/helpers";

import { BackButton } from "./BackButton";

jest.mock("@/navigation/helpers", () => ({ dismissModal: jest.fn() }));

beforeEach(() => jest.clearAllMocks());

test("two quick taps go back only once", () => {
  const back = jest.fn();
  render(<BackButton backAction={back} />);
  fireEvent.press(screen.getByRole("button"));
  fireEvent.press(screen.getByRole("button"));
  expect(back).toHaveBeenCalledTimes(1);
  expect(dismissModal).not.toHaveBeenCalled();
});

test("a tap without a back action closes the modal, unless disabled", () => {
  const button = render(<BackButton needIcon={false} backText="取消" disabled />);
  fireEvent.press(screen.getByText("取消"));
  expect(dismissModal).not.toHaveBeenCalled();
  button.rerender(<BackButton needIcon={false} backText="取消" />);
  fireEvent.press(screen.getByText("取消"));
  expect(dismissModal).toHaveBeenCalledTimes(1);
});
