import { useState } from "react";
import { lruMemoize } from "reselect";

import {
  resolveDateWheels,
  getParts,
  type DateBounds,
  type DateMode,
  type DateParts,
} from "@/ui/kit/forms/dateChoice";
import { WheelPicker } from "@/ui/kit/forms/WheelPicker";

interface Props extends DateBounds {
  mode?: DateMode;
  value: Date;
  onChange: (date: Date) => void;
}

const units = ["年", "月", "日", "时", "分"];
/** The index of the first wheel of each mode, and the index after its last wheel. */
const spans: Record<DateMode, [number, number]> = {
  year: [0, 1],
  month: [0, 2],
  date: [0, 3],
  time: [3, 5],
  datetime: [0, 5],
};
const widths = [1.4, 1, 1, 1, 1];

// Equal wheels get the same cached array, so that wheels with unchanged options are not rendered again.
const getOptions = lruMemoize(
  (from: number, to: number, step: number, unit: string) =>
    Array.from({ length: Math.floor((to - from) / step) + 1 }, (_, i) => {
      const value = from + i * step;
      return { value, label: `${value}${unit}` };
    }),
  { maxSize: 12 },
);

/** The wheels of a date picker. By default they range from 2012 to the end of the tenth year from now. */
export function DateWheels({ mode = "datetime", value, onChange, ...bounds }: Props) {
  // Keeps the chosen day while the month wheel passes February, so that the 31st comes back in March. A date that is
  // changed from outside replaces it.
  const [lastChange, setLastChange] = useState<{ requested: DateParts; date: Date }>();
  const requestedParts = lastChange && +lastChange.date === +value ? lastChange.requested : getParts(value);
  const { parts, wheels } = resolveDateWheels(requestedParts, bounds);
  const [first, end] = spans[mode];

  const handleChange = (selected: DateParts) => {
    const next = requestedParts.map((part, i) => {
      const newPart = selected[i - first];
      return newPart === undefined || newPart === parts[i] ? part : newPart;
    });
    const { date } = resolveDateWheels(next, bounds);
    setLastChange({ requested: next, date });
    onChange(date);
  };
  return (
    <WheelPicker
      columns={wheels
        .slice(first, end)
        .map(({ from, to, step }, i) => getOptions(from, to, step, units[first + i]!))}
      value={parts.slice(first, end)}
      onChange={handleChange}
      labels={units.slice(first, end)}
      widths={widths.slice(first, end)}
    />
  );
}
