import { fireEvent, render, screen } from "@testing-library/react-native";
import { useState } from "react";

import { TextSetting } from "./TextSetting";

function open(start: string) {
  const sent = jest.fn();
  function Form() {
    const [value, setValue] = useState(start);
    sent(value);
    return (
      <TextSetting
        id="duty"
        label="职务"
        maxLength={6}
        value={value}
        onChange={(_, text) => setValue(text)}
      />
    );
  }
  render(<Form />);
  const field = () => screen.getByLabelText("职务");
  return { sent, field, type: (text: string) => fireEvent.changeText(field(), text) };
}

test("on iPhones, the letters of Pinyin may exceed the limit, and nothing is cut off unnoticed", () => {
  const { sent, field, type } = open("");
  type("人力资源zong jian");
  expect(field().props.value).toBe("人力资源zong jian");
  expect(sent).toHaveBeenLastCalledWith("人力资源zong jian");
  screen.getByText("职务不能多于6个字");
  type("人力资源总监");
  expect(sent).toHaveBeenLastCalledWith("人力资源总监");
  expect(screen.queryByText("职务不能多于6个字")).toBeNull();
});

test("a text that a form starts with may be longer, and can be shortened", () => {
  const { sent, field, type } = open("人力资源部总监");
  for (const text of ["人力资源部总", "人力资源部"]) {
    type(text);
    expect(field().props.value).toBe(text);
    expect(sent).toHaveBeenLastCalledWith(text);
  }
});

test("on iPhones, a name that is too long is not called too short", () => {
  const name = "长".repeat(33);
  render(
    <TextSetting
      id="n"
      label="姓名"
      maxLength={32}
      value={name}
      errorText="姓名不能少于2个字"
      onChange={jest.fn()}
    />,
  );
  screen.getByText("姓名不能多于32个字");
});
