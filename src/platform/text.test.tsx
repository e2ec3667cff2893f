import { fireEvent, render, screen } from "@testing-library/react-native";
import { useState } from "react";

import { TextInput } from "./text";

const onChange = jest.fn();

function Duty({ value }: { value: string }) {
  const [text, setText] = useState(value);
  onChange.mockImplementation(setText);
  return <TextInput aria-label="职务" maxLength={8} value={text} onChangeText={onChange} />;
}

const field = () => screen.getByLabelText("职务");
const look = () => [field().props.value, onChange.mock.lastCall![0]];

test.each([
  ["高级", "高级chanpinjing", "高级chanpi", "高级产品经理", "高级产品经理"],
  ["高级产品", "高级产品xiaoshoujingli", "高级产品xiao", "高级产品销售经理部门", "高级产品销售经理"],
  // The cursor stands before the rest.
  ["华东区产品经理", "xibei华东区产品经理", "x华东区产品经理", "西北华东区产品经理", "西华东区产品经理"],
])("on an iPhone %j takes %j and tells %j", (value, composed, told, chosen, last) => {
  render(<Duty value={value} />);
  fireEvent.changeText(field(), composed);
  expect(look()).toEqual([composed, told]);
  fireEvent.changeText(field(), chosen);
  expect(look()).toEqual([last, last]);
});

test("what is too long is gone when the field is left", () => {
  render(<Duty value="" />);
  fireEvent.changeText(field(), "salesmanager");
  fireEvent(field(), "blur");
  expect(look()).toEqual(["salesman", "salesman"]);
});
