import { act, fireEvent, render, screen } from "@testing-library/react-native";
import type { ComponentProps } from "react";

import { alert } from "@/navigation/alert";
import EditItemScreen from "@/ui/kit/forms/EditItemScreen";

jest.mock("@/navigation/alert", () => ({ alert: jest.fn() }));
jest.mock("@/common/preventDoubleTap", () => ({ preventDoubleTap: (handler: unknown) => handler }));

const submit = jest.fn(async () => {});
beforeEach(() => jest.clearAllMocks());

function open(props: Partial<ComponentProps<typeof EditItemScreen>>) {
  const answer = { submit, cancel: jest.fn(), isTaken: () => false };
  render(<EditItemScreen componentId="editor" title="花名" answer={answer} {...props} />);
}
const type = (text: string) => fireEvent.changeText(screen.getByLabelText("花名"), text);
const save = () => act(async () => fireEvent.press(screen.getByText("保存")));
const check = (text: string) => (text.length < 2 ? "太短" : "");

test.each([
  ["the original text", "小李", ["小王", "小李"], false],
  ["a new text", "小李", ["小王"], true],
  ["an invalid text", "小李", ["王"], false],
  ["an invalid empty text", undefined, ["小王", ""], false],
])("a text is saved only if it is new and valid: %s", async (_, value, texts, isSent) => {
  open({ value, check });
  texts.forEach(type);
  await save();
  expect(submit.mock.calls).toEqual(isSent ? [[texts.at(-1)]] : []);
  expect(alert).not.toHaveBeenCalled();
});

test("a cleared text is saved as empty even if there was none before", async () => {
  open({ value: undefined });
  type("小王");
  await act(async () => fireEvent.press(screen.getByLabelText("清除")));
  await save();
  expect(submit).toHaveBeenCalledWith("");
});

test("an editor that validates on save shows the error, and saves an unchanged text", async () => {
  open({ value: "王", check, validatesOnSave: true });
  await save();
  expect(alert).toHaveBeenCalledWith("太短");
  type("小王");
  await save();
  expect(submit).toHaveBeenCalledWith("小王");
});

test("on iPhones, the letters of Pinyin may exceed the limit, but the text is saved only if it fits", async () => {
  open({ maxLength: 6 });
  // The phone would refuse the letters beyond a limit.
  expect(screen.getByLabelText("花名").props.maxLength).toBeUndefined();
  type("人力资源zong jian");
  await save();
  expect(submit).not.toHaveBeenCalled();
  expect(screen.getByText("花名不能多于6个字")).toBeOnTheScreen();
  type("人力资源总监");
  await save();
  expect(submit).toHaveBeenCalledWith("人力资源总监");
});
