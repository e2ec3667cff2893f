import { areaList } from "@vant/area-data";

/**
 * The provinces, cities and areas of China. The table is large, so only the screen `SelectArea` imports it. Other
 * modules load what they need from there, with `import("…/SelectArea")`.
 *
 * Codes have six digits. The first two name the province, the first four the city.
 */
const { province_list, city_list, county_list } = areaList;

export interface Area {
  code: string;
  name: string;
}

const toAreas = (names: Record<string, string>): Area[] =>
  Object.entries(names).map(([code, name]) => ({ code, name }));

const provinces = toAreas(province_list);
const cities = toAreas(city_list);
const areas = toAreas(county_list);

const getPrefix = (code: string, count: number) => code.slice(0, count);
const filterByPrefix = (list: Area[], code: string, count: number) =>
  list.filter((area) => getPrefix(area.code, count) === getPrefix(code, count));

const names: Record<string, string | undefined> = { ...province_list, ...city_list, ...county_list };

/** Returns the areas from the province down to the given code. Levels without a name are left out. */
export const getAreaPath = (code: string): Area[] =>
  [...new Set([`${getPrefix(code, 2)}0000`, `${getPrefix(code, 4)}00`, code])].flatMap((level) => {
    const name = names[level];
    return name ? [{ code: level, name }] : [];
  });

/** Returns the three lists of a picker and the area selected in each: those of `code`, or else the first ones. */
export function getAreaChoice(code = "") {
  const province = provinces.find((area) => getPrefix(area.code, 2) === getPrefix(code, 2)) ?? provinces[0]!;
  const ownCities = filterByPrefix(cities, province.code, 2);
  const city = ownCities.find((area) => getPrefix(area.code, 4) === getPrefix(code, 4)) ?? ownCities[0]!;
  const ownAreas = filterByPrefix(areas, city.code, 4);
  const area = ownAreas.find((one) => one.code === code) ?? ownAreas[0]!;
  return { lists: [provinces, ownCities, ownAreas], path: [province, city, area] };
}

export interface AreaOption extends Area {
  label: string;
  value: string;
  isLeaf: boolean;
  children?: AreaOption[];
}

/** Returns all areas as nested options for a picker. */
export function getFormatAreaData(): AreaOption[] {
  const options = new Map<string, AreaOption>();
  const add = (list: Area[], parentOf?: (code: string) => string) =>
    list.map(({ code, name }) => {
      const option: AreaOption = { label: name, value: code, name, code, isLeaf: true };
      options.set(code, option);
      const parent = parentOf && options.get(parentOf(code));
      if (parent) {
        (parent.children ??= []).push(option);
        parent.isLeaf = false;
      }
      return option;
    });
  const top = add(provinces);
  add(cities, (code) => `${getPrefix(code, 2)}0000`);
  add(areas, (code) => `${getPrefix(code, 4)}00`);
  return top;
}
