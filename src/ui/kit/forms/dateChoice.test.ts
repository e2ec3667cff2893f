import { resolveDateWheels, type DateBounds, type DateParts } from "@/ui/kit/forms/dateChoice";

const at = (...[year, month, day, hour = 0, minute = 0, second = 0]: number[]) =>
  new Date(year!, month! - 1, day, hour, minute, second);

test.each<[string, DateParts, DateBounds, DateParts]>([
  ["a day that the month lacks", [2026, 2, 31, 9, 5], {}, [2026, 2, 28, 9, 5]],
  ["29 February", [2028, 2, 29, 9, 5], {}, [2028, 2, 29, 9, 5]],
  ["a year before the earliest one", [2011, 6, 15, 9, 5], {}, [2012, 6, 15, 9, 5]],
  [
    "an earlier hour of the first day",
    [2026, 5, 4, 8, 50],
    { minDate: at(2026, 5, 4, 10, 30) },
    [2026, 5, 4, 10, 50],
  ],
  [
    "a minute that has already begun",
    [2026, 5, 4, 10, 30],
    { minDate: at(2026, 5, 4, 10, 30, 1) },
    [2026, 5, 4, 10, 31],
  ],
  [
    "a later month of the last year",
    [2026, 9, 30, 20, 0],
    { maxDate: at(2026, 5, 4, 10, 30) },
    [2026, 5, 4, 10, 0],
  ],
  ["a minute between two steps", [2026, 5, 4, 10, 44], { minuteStep: 15 }, [2026, 5, 4, 10, 30]],
  [
    "an hour without a step left",
    [2026, 5, 4, 10, 50],
    { minuteStep: 15, minDate: at(2026, 5, 4, 10, 46) },
    [2026, 5, 4, 11, 45],
  ],
  [
    "bounds that exclude everything",
    [2026, 5, 4, 10, 0],
    { minDate: at(2026, 1, 1), maxDate: at(2020, 1, 1) },
    [2020, 1, 1, 0, 0],
  ],
])("a chosen date is adjusted to the possible ones: %s", (_, wanted, bounds, parts) => {
  const choice = resolveDateWheels(wanted, bounds);
  expect(choice.parts).toEqual(parts);
  expect(choice.date).toEqual(at(...parts));
});

test("the year wheel ends ten years from now", () => {
  const lastYear = new Date().getFullYear() + 10;
  const { date, wheels } = resolveDateWheels([9999, 12, 31, 23, 59], {});
  expect(date).toEqual(at(lastYear, 12, 31, 23, 59));
  expect(wheels[0]).toEqual({ from: 2012, to: lastYear, step: 1 });
});
