import { getAreaChoice, getAreaPath, type Area } from "./areas";

const names = (areas: Area[]) => areas.map(({ name }) => name).join("/");

test.each([
  ["330106", "浙江省/杭州市/西湖区"],
  ["330100", "浙江省/杭州市"],
  ["330000", "浙江省"],
  ["339999", "浙江省"],
  ["", ""],
])("the way down to %j", (code, expected) => {
  expect(names(getAreaPath(code))).toBe(expected);
});

test.each([
  ["330106", "浙江省/杭州市/西湖区"],
  ["330000", "浙江省/杭州市/上城区"],
  ["330200", "浙江省/宁波市/海曙区"],
  [undefined, "北京市/北京市/东城区"],
])("what the wheels show for %j", (code, expected) => {
  const { lists, path } = getAreaChoice(code);
  expect(names(path)).toBe(expected);
  lists.forEach((list, i) => expect(list).toContain(path[i]));
});
