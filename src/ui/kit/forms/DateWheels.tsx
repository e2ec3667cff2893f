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
/** The first wheel of each mode and the one after its last. */
const spans: Record<DateMode, [number, number]> = {
  year: [0, 1],
  month: [0, 2],
  date: [0, 3],
  time: [3, 5],
  datetime: [0, 5],
};
const widths = [1.4, 1, 1, 1, 1];

// One list for equal wheels, so that those that stand still are not drawn again.
const getOptions = lruMemoize(
  (from: number, to: number, step: number, unit: string) =>
    Array.from({ length: Math.floor((to - from) / step) + 1 }, (_, i) => {
      const value = from + i * step;
      return { value, label: `${value}${unit}` };
    }),
  { maxSize: 12 },
);

/** Wheels for a date, from 2012 to the end of the tenth year from now unless the bounds say otherwise. */
export function DateWheels({ mode = "datetime", value, onChange, ...bounds }: Props) {
  // Turning past February must not cost the 31st: the wish stays until the date is changed from outside.
  const [turned, setTurned] = useState<{ wanted: DateParts; date: Date }>();
  const wanted = turned && +turned.date === +value ? turned.wanted : getParts(value);
  const { parts, wheels } = resolveDateWheels(wanted, bounds);
  const [first, end] = spans[mode];

  const turn = (shown: DateParts) => {
    const next = wanted.map((part, i) => {
      const turnedTo = shown[i - first];
      return turnedTo === undefined || turnedTo === parts[i] ? part : turnedTo;
    });
    const { date } = resolveDateWheels(next, bounds);
    setTurned({ wanted: next, date });
    onChange(date);
  };
  return (
    <WheelPicker
      columns={wheels
        .slice(first, end)
        .map(({ from, to, step }, i) => getOptions(from, to, step, units[first + i]!))}
      value={parts.slice(first, end)}
      onChange={turn}
      labels={units.slice(first, end)}
      widths={widths.slice(first, end)}
    />
  );
}
