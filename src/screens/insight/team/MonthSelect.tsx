import { useState } from "react";

import { formatTime } from "@/common/dates";

import { ChoiceList } from "./ChoiceList";
import { FilterSection } from "./FilterSection";
import { getAllMonths, type TimeSpan } from "./teamFilter";

interface Props {
  value: TimeSpan;
  onChange: (month: TimeSpan) => void;
}

export function MonthSelect({ value, onChange }: Props) {
  const [months] = useState(getAllMonths);
  return (
    <FilterSection title={formatTime(value.from, "YYYY-MM")}>
      <ChoiceList options={months} isCurrent={({ from }) => from === value.from} onChoose={onChange} />
    </FilterSection>
  );
}
