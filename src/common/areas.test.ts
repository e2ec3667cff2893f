import { getAreaChoice, getAreaPath, getFormatAreaData, type Area } from "./areas";

const names = (areas: Area[]) => areas.map(({ name }) => name).join("/");

test.each([
  ["330106", "浙江省/杭州市/西湖区"],
  ["330100", "浙江省/杭州市"],
  ["330000", "浙江省"],
  ["339999", "浙江省"],
  ["", ""],
])("the area path of code %j starts at its province", (code, expected) => {
  expect(names(getAreaPath(code))).toBe(expected);
});

test.each([
  ["330106", "浙江省/杭州市/西湖区"],
  ["330000", "浙江省/杭州市/上城区"],
  ["330200", "浙江省/宁波市/海曙区"],
  [undefined, "北京市/北京市/东城区"],
])("the area picker opens on code %j or the first area below it", (code, expected) => {
  const { lists, path } = getAreaChoice(code);
  expect(names(path)).toBe(expected);
  lists.forEach((list, i) => expect(list).toContain(path[i]));
});

test("the area options nest districts in cities and cities in provinces", () => {
  const provinces = getFormatAreaData();
  const zhejiang = provinces.find(({ value }) => value === "330000");
  const hangzhou = zhejiang?.children?.[0];
  const xihu = hangzhou?.children?.find(({ label }) => label === "西湖区");
  expect([zhejiang, hangzhou].map((option) => [option?.label, option?.isLeaf])).toEqual([
    ["浙江省", false],
    ["杭州市", false],
  ]);
  expect(xihu).toEqual({ label: "西湖区", value: "330106", name: "西湖区", code: "330106", isLeaf: true });
  const cities = provinces.flatMap(({ children }) => children ?? []);
  expect(cities.flatMap(({ children }) => children ?? [])).toHaveLength(3479);
});
